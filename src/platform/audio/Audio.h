#pragma once

#include <vector>

// The sound card. Without one, or before Open, everything plays silently.
class Audio {
public:
    static void Open();    // never fails; a machine without sound stays silent
    static void Update();  // the frame loop's own

    // For tests: instead of a sound card, sound that is asked for piece by piece. Stereo, 44100 frames a second.
    static bool OpenForTest();
    static std::vector<float> Render(int frames);
};
