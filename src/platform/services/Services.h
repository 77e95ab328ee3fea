#pragma once

// The outside services of the game. Each is an interface; what runs behind it here is a local stand-in.
class Services {
public:
    static void Deliver();  // the frame loop's own: answers that are due
};
