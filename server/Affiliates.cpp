// The service that tracks who brings players: here it knows only those who registered here.

#include "Backend.h"
#include "Routes.h"
#include "Secret.h"
#include "backend/records/AffiliateRequests.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"

namespace {

const std::string affiliates = "affiliates", installs = "installs", purchases = "purchases";

// The campaign that brought the player: the first one counts.
void TrackInstall(Backend& backend, const TrackInstallRequest& request) {
    if (backend.saved.Read<TrackInstallRequest>(installs, request.UserId).UserId.empty())
        backend.saved.Write(installs, request.UserId, request);
}

void TrackPurchase(Backend& backend, const ConversionRequest& request) {
    auto known = backend.saved.Read<std::vector<ConversionRequest>>(purchases, request.UserId);
    std::erase_if(known, [&](const ConversionRequest& each) { return each.OrderId == request.OrderId; });
    known.push_back(request);
    backend.saved.Write(purchases, request.UserId, known);
}

AffiliateDataResponse FindAffiliate(Backend& backend, const AffiliateDataRequest& request) {
    auto found = backend.saved.Read<AffiliateDataResponse>(affiliates, Utf8::ToLower(request.Email));
    if (found.id.empty()) throw Refusal(Refusal::NotFound, "nobody registered with this address");
    return found;
}

RegisterAffiliateResponse Register(Backend& backend, const RegisterAffiliateRequest& request) {
    std::string name = Utf8::ToLower(request.Email);
    if (!backend.saved.Read<AffiliateData>(affiliates, name).id.empty())
        throw Refusal(Refusal::BadRequest, "somebody registered with this address already");
    RegisterAffiliateResponse affiliate;
    affiliate.id = MakeSecret();
    affiliate.email = request.Email;
    affiliate.firstname = request.FirstName;
    affiliate.lastname = request.LastName;
    affiliate.created_at = affiliate.applied_at = DeviceClock::UtcNow().ToText("yyyy-MM-ddTHH:mm:ss+00:00");
    affiliate.approved = true;
    affiliate.referral_link.link = "https://affiliates.example/?ref=" + affiliate.id;
    backend.saved.Write(affiliates, name, affiliate);
    return affiliate;
}

}  // namespace

void Routes::AddAffiliates() {
    Add(TrackInstall);
    Add(TrackPurchase);
    Add(FindAffiliate);
    Add(Register);
}
