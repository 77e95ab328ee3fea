/*
 * Answers sign-in requests against the list `users`. Handle wraps what Apply returns or throws
 * into a response. Apply works out the user after the step, takes the old entry off the list and
 * adds the new one. A user without providers is a guest and is not put back, so it lives on only
 * in the response.
 */
#include "platform/services/SignInUsers.h"

#include <algorithm>

#include "platform/text/Random.h"

std::string SignInUsers::MakeId() {
    return "local-" + std::to_string(Random()());
}

SignInResponse SignInUsers::Handle(const SignInRequest& request) {
    try {
        return {.user = Apply(request)};
    } catch (const ServiceResult& error) {
        // After a failure the device keeps the user that it sent.
        return {.error = error.Error(), .isTaken = error.IsTaken(), .user = request.user};
    } catch (const std::exception& error) {
        return {.error = error.what(), .user = request.user};
    }
}

SignedInUser SignInUsers::Apply(const SignInRequest& request) {
    using Step = SignInRequest::Step;
    SignedInUser owner = FindOwner(request.provider), user = request.user;
    if (request.step == Step::SignIn) {
        // The first sign-in with a provider creates its user; later ones find the same user again.
        if (owner.Id.empty())
            owner = users.emplace_back(SignedInUser{MakeId(), "", "", false, {request.provider}});
        return owner;
    }
    if (user.Id.empty()) throw std::runtime_error("nobody is signed in");
    const SignedInUser* known = Find(user.Id);
    // The list decides what is linked, not the request. An ID that it does not know is a guest's,
    // without providers.
    user.Providers = known ? known->Providers : std::vector<std::string>();

    if (request.step == Step::Link) {
        if (!owner.Id.empty() && owner.Id != user.Id) throw ServiceResult::Taken();
        // Linking a provider that the user already has changes nothing.
        if (owner.Id.empty()) user.Providers.push_back(request.provider);
    } else if (request.step == Step::Unlink && !std::erase(user.Providers, request.provider)) {
        throw std::runtime_error("the user is not linked with " + request.provider);
    } else if (request.step == Step::Delete) {
        user = {};
    }
    // By the request's ID, because Delete has emptied `user`. Every throw comes before this, so a
    // refused request leaves the list as it was.
    std::erase_if(users, [&](const SignedInUser& each) { return each.Id == request.user.Id; });
    user.IsAnonymous = user.Providers.empty();
    if (!user.IsAnonymous) users.push_back(user);
    return user;
}

const SignedInUser* SignInUsers::Find(const std::string& id) const {
    auto found = std::ranges::find(users, id, &SignedInUser::Id);
    return found == users.end() ? nullptr : &*found;
}

SignedInUser SignInUsers::FindOwner(const std::string& provider) const {
    for (const SignedInUser& user : users)
        if (std::ranges::count(user.Providers, provider)) return user;
    return {};
}
