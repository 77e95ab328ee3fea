#pragma once

#include <string>
#include <string_view>
#include <vector>

// What the command line asks for:
//
//     game --scene SceneHome                  start there
//     game --size 1280x720
//     game --frames 300                       end after so many frames; with an error when errors were logged
//     game --frames 60 --screenshot home.png  a picture of the last frame, or of another one: home.png@30
//     game --frames 90 --tap buttonPlay@30    clicks on an object in that frame
//
// Taps and screenshots can be given several times.
//
// With --frames the game's clock does not wait for the real one: each frame is 1/60 s long.
struct ProgramArguments {
    struct AtFrame {
        std::string name;
        int frame = 0;
    };

    std::string scene;
    int frames = 0;  // no end
    int width = 1280, height = 720;
    std::vector<AtFrame> taps, screenshots;

    // Throws with a message for the player when there is something it does not know.
    static ProgramArguments Parse(const std::vector<std::string>& words);
};

// The game from its start to its end; gives the exit code.
class Program {
public:
    static int Run(std::string_view firstScene, int argumentCount, char** arguments);
    // Since this program began to run. Its process may be older: ./play builds in it first.
    static double SecondsSinceStart();
};
