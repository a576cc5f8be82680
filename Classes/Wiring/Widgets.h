#pragma once

// Teaches the scene files the game's own widgets: every menu in them becomes a UIMenu, every item a
// UIMenuItemImage, and classes that lie inside other views' files are known by name. Once, at the start.
void registerWidgets();
