#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/object/Component.h"

// A component that writes down its hooks as "object.Hook", and can be told to do something in one of them.
class HookLog : public Component {
public:
    CLASS(HookLog, Component)
    METHODS(Call)

    // What ran since the last time: "a.Awake b.Awake".
    static std::string Take() { return std::exchange(lines, ""); }
    static std::map<std::string, std::function<void()>> actions;  // by line

    int order = 0;
    int Order() const override { return order; }
    void Call() { Write("Call"); }

protected:
    void Awake() override { Write("Awake"); }
    void OnEnable() override { Write("OnEnable"); }
    void Start() override { Write("Start"); }
    void Update() override { Write("Update"); }
    void LateUpdate() override { Write("LateUpdate"); }
    void OnDisable() override { Write("OnDisable"); }
    void OnDestroy() override { Write("OnDestroy"); }
    void OnApplicationPause(bool paused) override { Write(paused ? "Pause" : "Resume"); }
    void OnApplicationQuit() override { Write("Quit"); }

private:
    void Write(const std::string& hook) {
        std::string line = object->name + "." + hook;
        lines += (lines.empty() ? "" : " ") + line;
        auto action = actions.find(line);
        if (action != actions.end()) action->second();
    }
    static std::string lines;
};
