#pragma once

// Hands the ground what it needs of the features. Once, before the first manager is asked.
void wireFeatures();
