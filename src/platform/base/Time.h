#pragma once

// The clocks of the frame loop, in seconds. Game time runs at the time scale, real time always at 1.
// All stay constant within a frame.
class Time {
public:
    static double Delta();  // delta time, the game time of this frame: 0 while the scale is 0
    static double RealDelta();
    static double Now();  // game time since the start
    static double RealNow();
    static long FrameCount();

    static double Scale();
    static void SetScale(double scale);  // 0 pauses; below 0 counts as 0

    // Frames that took longer count as no more: after a hitch the game goes on where it was, instead of
    // leaping ahead.
    static constexpr double MaxDelta = 0.25;

    // Called by the frame loop only: moves all clocks on by a frame of `realSeconds`.
    static void Advance(double realSeconds);
};
