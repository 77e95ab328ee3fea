#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/reflect/Variant.h"
#include "platform/services/ServiceResult.h"

class WebRequest;

// The base of all fake services, which stand in for the real ones: tests say how calls end, and read which
// ones were made.
//
//     FakeService& ads = FakeService::Of(Services::Ads());
//     ads.Next("Load", ServiceResult::Failed("no fill"), 2_s);
//     ...
//     EXPECT_EQ(ads.Count("Load"), 1);
//
// Methods are named as the service's header names them. Unless the test says otherwise they succeed.
// Every callback is called once, at the beginning of a later frame.
class FakeService : public RefTarget {
public:
    struct Call {
        std::string method;
        Variants arguments;
        std::string ToString() const;  // "Load(Android_Rewarded)"; never holds a secret
    };

    // The next call of `method` ends so; several of these are used one after the other.
    void Next(const std::string& method, ServiceResult result, Seconds delay = {});
    // All further ones do.
    void Always(const std::string& method, ServiceResult result, Seconds delay = {});
    // The next call throws instead.
    void NextThrows(const std::string& method, std::string error);

    const std::deque<Call>& Calls() const { return calls; }
    int Count(std::string_view method) const;
    const Call& Last(std::string_view method) const;  // throws when there was none

    // The fake behind a service. Throws when something else was put there.
    template <class T = FakeService, class Service>
    static T& Of(Service& service) {
        return dynamic_cast<T&>(service);
    }

    static void DeliverDue();  // for Services::Deliver

protected:
    // Notes a call that nobody waits for.
    void Record(std::string method, Variants arguments = {});
    // For calls whose arguments are large: former ones of `method` only count from now on.
    void ForgetArguments(std::string_view method);
    // Notes a call and ends it as the test said: `finish` runs in a later frame.
    void Respond(std::string method, Variants arguments, std::function<void(const ServiceResult&)> finish);
    // Runs `step` in a later frame; never, when this fake is gone by then.
    void Later(std::function<void()> step, Seconds delay = {});
    // For what several computers share: sends a request to the server that has it. Gives the response's body,
    // empty after a timeout or an error.
    void PostToServer(const std::string& address, std::string body,
                      std::function<void(const std::string&)> onResponse);

private:
    struct Script {
        ServiceResult result;
        Seconds delay;
        std::string thrown;
    };
    Script Take(const std::string& method);
    void AwaitResponse(std::shared_ptr<WebRequest> request,
                       std::function<void(const std::string&)> onResponse);

    std::map<std::string, std::deque<Script>> next;
    std::map<std::string, Script> always;
    std::deque<Call> calls;
};
