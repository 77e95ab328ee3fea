#include "platform/services/SignInUsers.h"

#include <algorithm>

#include "platform/text/Random.h"

std::string SignInUsers::MakeId() {
    return "local-" + std::to_string(Random()());
}

SignInAnswer SignInUsers::Answer(const SignInQuestion& question) {
    for (const SignedInUser& user : question.others)
        if (!user.Providers.empty()) Add(user);
    try {
        return {.user = Ask(question)};
    } catch (const ServiceResult& refusal) {
        return {.error = refusal.Error(), .isTaken = refusal.IsTaken(), .user = question.user};
    } catch (const std::exception& error) {
        return {.error = error.what(), .user = IsDeleted(question.user.Id) ? SignedInUser() : question.user};
    }
}

SignedInUser SignInUsers::Ask(const SignInQuestion& question) {
    using Step = SignInQuestion::Step;
    const std::string& id = question.user.Id;
    if (question.step == Step::SignIn) return SignIn(question.provider);
    if (id.empty()) throw std::runtime_error("nobody is signed in");
    if (question.step == Step::Delete) return Delete(id);
    if (IsDeleted(id)) throw std::runtime_error("the user is deleted");

    Add(question.user);
    SignedInUser& user = *std::ranges::find(users, id, &SignedInUser::Id);
    if (question.step == Step::Link) return Link(user, question.provider);
    if (question.step == Step::Unlink) return Unlink(user, question.provider);
    return user;
}

void SignInUsers::Add(SignedInUser user) {
    if (user.Id.empty() || Find(user.Id) || IsDeleted(user.Id)) return;
    std::erase_if(user.Providers, [this](const std::string& provider) { return FindByProvider(provider); });
    user.IsAnonymous = user.Providers.empty();
    users.push_back(std::move(user));
}

const SignedInUser* SignInUsers::Find(const std::string& id) const {
    auto found = std::ranges::find(users, id, &SignedInUser::Id);
    return found == users.end() ? nullptr : &*found;
}

bool SignInUsers::IsDeleted(const std::string& id) const {
    return std::ranges::count(deleted, id) > 0;
}

SignedInUser* SignInUsers::FindByProvider(const std::string& provider) {
    for (SignedInUser& user : users)
        if (std::ranges::count(user.Providers, provider)) return &user;
    return nullptr;
}

SignedInUser SignInUsers::SignIn(const std::string& provider) {
    if (const SignedInUser* known = FindByProvider(provider)) return *known;
    return users.emplace_back(SignedInUser{.Id = MakeId(), .Providers = {provider}});
}

SignedInUser SignInUsers::Link(SignedInUser& user, const std::string& provider) {
    const SignedInUser* owner = FindByProvider(provider);
    if (owner && owner != &user) throw ServiceResult::Taken();
    if (!owner) user.Providers.push_back(provider);
    user.IsAnonymous = false;
    return user;
}

SignedInUser SignInUsers::Unlink(SignedInUser& user, const std::string& provider) {
    if (!std::erase(user.Providers, provider))
        throw std::runtime_error("the user is not linked with " + provider);
    user.IsAnonymous = user.Providers.empty();
    return user;
}

// Asked a second time, after an answer that was lost, it has worked as well.
SignedInUser SignInUsers::Delete(const std::string& id) {
    std::erase_if(users, [&](const SignedInUser& user) { return user.Id == id; });
    if (!IsDeleted(id)) deleted.push_back(id);
    return {};
}
