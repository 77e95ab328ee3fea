#pragma once

#include <vector>

class AudioSource;

// The audio output, the sound card. Without one, and before Open, everything plays silently.
class Audio {
public:
    static void Open();                        // never fails: a machine without sound stays silent
    static void Update();                      // called by the frame loop only
    static void SetSuspended(bool suspended);  // all sound stands still, as the game does meanwhile

    // For tests: no sound card, but sound that is asked for piece by piece. Stereo, 44100 frames a second.
    static void OpenForTest();
    static std::vector<float> Render(int frames);

private:
    friend class AudioSource;
    static void Add(AudioSource* source);
    static void Remove(AudioSource* source);
};
