#pragma once

// The pages that the system gives the game; clearing them takes time.
class Memory {
public:
    // Takes what the game will use next from the system already. For other threads: a frame that makes the
    // texture for a large picture has no time for it.
    static void FetchAhead();
    // Returns what was freed, except at the end of the heap, where everything fits. For moments when nobody
    // minds a slow frame.
    static void GiveBack();
};
