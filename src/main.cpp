#include "platform/app/FrameLoop.h"

int main() {
    FrameLoop::RunFrame(0);
}
