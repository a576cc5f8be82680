#pragma once

// Ends the client in good order when the system tells it to, and by force if it hangs meanwhile. Before the
// window is opened.
void endWhenTold();
