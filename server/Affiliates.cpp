// The service that tracks who brings players: here it knows only those who registered here.

#include "Affiliate.h"
#include "Backend.h"
#include "Routes.h"
#include "Secret.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"

namespace {

const std::string affiliates = "affiliates";

// Nobody here asks which campaigns bring players, and what those buy.
void TrackInstall(Backend&, const TrackInstallRequest&) {}
void TrackPurchase(Backend&, const ConversionRequest&) {}

AffiliateDataResponse FindAffiliate(Backend& backend, const AffiliateDataRequest& request) {
    auto found = backend.saved.Read<AffiliateDataResponse>(affiliates, Utf8::ToLower(request.Email));
    if (found.id.empty()) throw ApiError(APIResult::NotFound, "nobody registered with this address");
    found.firstname.clear();
    found.lastname.clear();
    return found;
}

RegisterAffiliateResponse Register(Backend& backend, const RegisterAffiliateRequest& request) {
    std::string name = Utf8::ToLower(request.Email);
    if (!backend.saved.Read<AffiliateData>(affiliates, name).id.empty())
        throw ApiError(APIResult::BadRequest, "somebody registered with this address already");
    Affiliate affiliate;
    affiliate.UserId = request.UserId;
    affiliate.id = RandomToken();
    affiliate.email = request.Email;
    affiliate.firstname = request.FirstName;
    affiliate.lastname = request.LastName;
    affiliate.created_at = affiliate.applied_at = DeviceClock::UtcNow().ToString("yyyy-MM-ddTHH:mm:ss+00:00");
    affiliate.approved = true;
    affiliate.referral_link.link = "https://affiliates.example/?ref=" + affiliate.id;
    backend.saved.Write(affiliates, name, affiliate);
    return {affiliate};
}

}  // namespace

// Who knows the address may know the account, but not the name behind it.
template <>
constexpr bool IsPublic<AffiliateDataRequest> = true;

void Routes::AddAffiliates() {
    Add(TrackInstall);
    Add(TrackPurchase);
    Add(FindAffiliate);
    Add(Register);
}
