#pragma once

// The frame loop's side of scene objects and components. Game code never calls these.
class Lifecycle {
public:
    static void RunUpdates();      // due Start hooks, then Update; by Component::Order, then by time of enabling
    static void RunLateUpdates();
    static void RunPause(bool paused);  // OnApplicationPause on every active component
    static void RunQuit();              // OnApplicationQuit; afterwards IsQuitting
    static bool IsQuitting();
    static void FreeDestroyed();   // the memory of what was destroyed in this frame

    static void DestroyAll();      // the end of a run: everything goes, surviving objects too
};
