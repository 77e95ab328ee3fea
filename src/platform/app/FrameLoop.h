#pragma once

// One frame after the other. RunFrame is the one place that says what happens in which order.
class FrameLoop {
public:
    static void RunFrame(double realSeconds);
};
