#pragma once

// The pages that the system gives the game; clearing them takes time.
class Memory {
public:
    // Returns what was freed, except at the end of the heap, where everything fits. For moments when nobody
    // minds a slow frame.
    static void GiveBack();
};
