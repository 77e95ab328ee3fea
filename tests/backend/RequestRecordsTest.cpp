/*
 * Builds each record with its default values, writes it as JSON and compares the text with a
 * literal, so a changed route, field name, field order or default makes the test fail. Sends()
 * makes one pair of actual and expected text for a record type. The single test gathers these
 * pairs in a table and compares them in one loop. Nothing goes over a network here: only the
 * written form is checked.
 */
#include <gtest/gtest.h>

#include "backend/records/AffiliateRequests.h"
#include "backend/records/CloudSave.h"
#include "backend/records/ContentRequests.h"
#include "backend/records/InboxRequests.h"
#include "backend/records/InviteRequests.h"
#include "backend/records/RateRequests.h"
#include "backend/records/UserRequests.h"

namespace {

struct Case {
    // Here `record` is the text that the code really writes, with the route in front if there is
    // one, and `expected` is the literal it has to begin with.
    std::string record, expected;
};

// A record as it is made, with its route when it has one.
template <class Record>
Case Sends(const std::string& expected) {
    // Nothing is filled in, so the empty strings, zeros, `false` and `[]` expected below are what
    // the record's own members begin with. A new default shows up here as a changed text.
    Record record;
    std::string route;
    // Asked at compile time for each record type, so a type without GetApiName() still compiles
    // and simply gets no route. LoginRequest gives `User.login {"DeviceId":...`, while
    // FetchRewardResponse begins at once with `{"RewardType":...`.
    if constexpr (requires { record.GetApiName(); })
        route = record.GetApiName() + "." + record.GetMessageType() + " ";
    return {route + WriteJson(record), expected};
}

}  // namespace

// Game and server read these names; an older game goes on using them with a newer server.
TEST(RequestRecords, KeepTheirRoutesNamesAndOrder) {
    // Expected from both AffiliateDataResponse and RegisterAffiliateResponse, so a field added to
    // one of them alone breaks the test. The pieces are joined without a space or line break, as
    // JSON is written here.
    const std::string affiliate =
        R"({"email":"","created_at":"","parent_id":"","affiliate_group_id":"",)"
        R"("referral_link":{"link":"","asset_id":"","source_id":""},"applied_at":"","approved":false,)"
        R"("coupon":"","id":"","firstname":"","lastname":"","company":{"name":"","description":""},)"
        R"("address":{"address":"","address_two":"","postal_code":"","city":"","state":"",)"
        R"("country":{"code":"","name":""}},"balances":{"IDR":0,"USD":0}})";
    // The nested object inside SendInboxRequest. The closing brace of the outer record is added
    // where this text is used, so it must not stand here.
    const std::string package =
        R"({"InboxId":"","Type":0,"Message":"","IsRead":false,)"
        R"("Data":{"Type":0,"Name":"","RewardValue":0,"Rewarded":false,"OneTimeReward":false}})";
    // Only as many letters as `expected` has are compared. A text that ends with the outer closing
    // brace still pins the whole record, since a JSON object ends there. One that ends with an
    // open brace, such as `"Records":{`, leaves the content unchecked. A record shorter than its
    // expected text fails too, because substr() then returns less.
    const Case cases[] = {
        Sends<LoginRequest>(R"(User.login {"DeviceId":"","UserId":"","UpdateDeviceId":false})"),
        Sends<ConnectAccountRequest>(
            R"(User.connectAccount {"UserId":"","AccountType":"","AccountId":"","Email":""})"),
        Sends<DisconnectAccountRequest>(R"(User.disconnectAccount {"UserId":"","AccountType":""})"),
        Sends<UpdateFacebookLikeRequest>(
            R"(User.updateUser {"Data":{"PageLiked":false},"Query":{"UserId":""}})"),
        Sends<UpdateUserIdRequest>(
            R"(User.updateOnlineUserData {"Table":"","Data":{"UserId":""},"Query":{"UserId":""}})"),

        Sends<CloudSaveRequest>(R"(CloudSave.save {"UserId":"","Data":{"ConfigData":{)"),
        Sends<CloudLoadRequest>(R"(CloudSave.load {"UserId":""})"),

        Sends<GenerateProjectResourceRequest>(
            R"(ProjectResource.generate {"GenerateResources":false,"Platform":""})"),
        Sends<FetchGameDBRequest>(
            R"(GameDB.fetch {"Platform":"","Table":"","Localize":false,"MetadataOnly":false})"),
        Sends<FetchGameDBResponse>(R"({"CRC32C":"","Records":{)"),
        Sends<SaveGameDBRequest>(R"(GameDB.save {"Platform":"","Table":"","Records":{)"),

        Sends<TrackInstallRequest>(R"(Affiliate.trackInstall {"UserId":"","Source":"","Medium":""})"),
        Sends<ConversionRequest>(
            R"(Affiliate.conversion {"UserId":"","OrderId":"","Amount":0,"Currency":""})"),
        Sends<AffiliateDataRequest>(R"(Affiliate.affiliateData {"Email":""})"),
        Sends<AffiliateDataResponse>(affiliate),
        Sends<RegisterAffiliateRequest>(
            R"(Affiliate.register {"UserId":"","FirstName":"","LastName":"","Email":""})"),
        Sends<RegisterAffiliateResponse>(affiliate),

        Sends<InviteRequest>(R"(Invite.invite {"UserId":"","AccountType":"","AccountIdList":[]})"),
        Sends<InviteResponse>(R"({"UserId":"","AccountType":"","Invited":0,)"
                              R"("InviteData":{"TotalInvited":0,"TotalPlayed":0,"TotalCounted":0}})"),
        Sends<FetchRewardRequest>(
            R"(Invite.fetchReward {"UserId":"","AccountType":"","Platform":"","Received":0})"),
        Sends<FetchRewardResponse>(R"({"RewardType":0,"RewardValue":0})"),
        Sends<ResetInviteRequest>(R"(Invite.resetInvite {"UserId":"","AccountType":""})"),

        Sends<SendInboxRequest>(R"(Inbox.sendInbox {"UserId":"","Source":"","Package":)" + package + "}"),
        Sends<FetchInboxRequest>(R"(Inbox.fetchInbox {"UserId":""})"),
        Sends<ReadInboxRequest>(R"(Inbox.readInbox {"InboxId":"","KeepUnread":false})"),
        Sends<ResetInboxRequest>(R"(Inbox.resetInbox {"UserId":""})"),

        Sends<ChapterRateFetchRequest>(R"(ChapterRate.fetch {"ChapterId":0,"UserId":""})"),
        Sends<ChapterUserRate>(R"({"ChapterId":0,"UserId":"","Rate":0})"),
        Sends<ChapterRate>(R"({"ChapterId":0,"TotalRate":0,"Rate":0,"UserRate":0,"ChapterUserRateList":[]})"),
        Sends<StoryRateFetchRequest>(R"(StoryRate.fetch {"StoryId":0,"UserId":""})"),
        Sends<StoryUserRate>(R"({"StoryId":0,"UserId":"","Rate":0})"),
        Sends<StoryRate>(R"({"StoryId":0,"TotalRate":0,"Rate":0,"UserRate":0,"StoryUserRateList":[]})"),
        Sends<MusicAlbumRateFetchRequest>(R"(MusicAlbumRate.fetch {"MusicAlbumId":0,"UserId":""})"),
        Sends<MusicAlbumUserRate>(R"({"MusicAlbumId":0,"UserId":"","Rate":0})"),
        Sends<MusicAlbumRate>(
            R"({"MusicAlbumId":0,"TotalRate":0,"Rate":0,"UserRate":0,"MusicAlbumUserRateList":[]})"),
        Sends<CharacterRateFetchRequest>(R"(CharacterRate.fetch {"CharacterId":0,"UserId":""})"),
        Sends<CharacterRateRateRequest>(R"({"CharacterId":0,"UserId":"","Rate":0})"),
        Sends<CharacterRateFetchResponse>(
            R"({"CharacterId":0,"TotalRate":0,"Rate":0,"UserRate":0,"CharacterUserRateList":[]})"),
    };
    // Where a record holds a whole save or database, only its beginning is given.
    for (const Case& c : cases) EXPECT_EQ(c.record.substr(0, c.expected.size()), c.expected);
}
