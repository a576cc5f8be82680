#pragma once

class Node;

// Those who wait before the city's gate, on each page of the way in: a hero, the fox, and falling petals.
// Either node may be missing.
void showGateFigures(Node* heroes, Node* petals);
