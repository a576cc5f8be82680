#pragma once

class Node;

// What the first top-up brings, four to a row, in a holder of 430 × 240.
void showFirstChargeAwards(Node* holder);
