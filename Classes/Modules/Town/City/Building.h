/*
 * Names the city's buildings, so that code can tell them apart.
 */
#pragma once

enum class Building { Arena, Smithy, Gate, Ship, Guild, Spring, House, Board, Shop, Altar, Farm };
