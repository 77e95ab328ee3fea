#include "platform/services/SignInUsers.h"

#include <algorithm>

#include "platform/text/Random.h"

std::string SignInUsers::MakeId() {
    return "local-" + std::to_string(Random()());
}

SignInAnswer SignInUsers::Answer(const SignInQuestion& question) {
    try {
        return {.user = Ask(question)};
    } catch (const ServiceResult& refusal) {
        return {.error = refusal.Error(), .isTaken = refusal.IsTaken(), .user = question.user};
    } catch (const std::exception& error) {
        return {.error = error.what(), .user = question.user};
    }
}

SignedInUser SignInUsers::Ask(const SignInQuestion& question) {
    using Step = SignInQuestion::Step;
    SignedInUser owner = FindOwner(question.provider), user = question.user;
    if (question.step == Step::SignIn) {
        if (owner.Id.empty())
            owner = users.emplace_back(SignedInUser{MakeId(), "", "", false, {question.provider}});
        return owner;
    }
    if (user.Id.empty()) throw std::runtime_error("nobody is signed in");
    const SignedInUser* known = Find(user.Id);
    user.Providers = known ? known->Providers : std::vector<std::string>();

    if (question.step == Step::Link) {
        if (!owner.Id.empty() && owner.Id != user.Id) throw ServiceResult::Taken();
        if (owner.Id.empty()) user.Providers.push_back(question.provider);
    } else if (question.step == Step::Unlink && !std::erase(user.Providers, question.provider)) {
        throw std::runtime_error("the user is not linked with " + question.provider);
    } else if (question.step == Step::Delete) {
        user = {};
    }
    std::erase_if(users, [&](const SignedInUser& each) { return each.Id == question.user.Id; });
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
