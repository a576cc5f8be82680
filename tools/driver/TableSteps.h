#pragma once

// `damage json/item.json empty|rows|values`: a spoilt copy of the table lies among the downloads, for the
// next login to read. The client's own server keeps the good one.
void addTableSteps();
