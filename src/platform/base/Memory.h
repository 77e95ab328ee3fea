#pragma once

// The pages that the operating system gives the game; clearing them takes time.
class Memory {
public:
    // Returns freed memory to the system, except at the end of the heap, where everything fits. For moments
    // when nobody minds a slow frame.
    static void Trim();
};
