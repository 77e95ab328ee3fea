/*
 * Gives callers the settings of the active environment without telling them where these come from.
 * The getters read through Block, which a subclass supplies, so another block changes their
 * answers at once. The name of the environment comes separately, from GetEnvirontment.
 * G::GameConfig picks the object to ask.
 */
#pragma once

#include <string>

#include "core/config/GameConfig.h"

// The settings of the environment that the game runs in, read as G::GameConfig().
class IGameConfig {
public:
    virtual ~IGameConfig() = default;
    // The pointer is stored but not owned: the object must stay alive until another one or null is
    // set.
    static void SetRemote(IGameConfig* settings);  // null: those that came with the program hold

    bool IsUsingOnlineDialogue() const { return Block().IsUsingOnlineDialogue; }
    bool IsBypassChapterChoiceValidation() const { return Block().IsBypassChapterChoiceValidation; }
    bool IsUsingDebugConsole() const { return Block().IsUsingDebugConsole; }
    bool IsUsingDebugLog() const { return Block().IsUsingDebugLog; }
    // Changes the active block alone. After a switch to another environment, that block's own flag
    // counts.
    void SetIsUsingDebugLog(bool value) { Block().IsUsingDebugLog = value; }
    bool IsRunInBackground() const { return Block().IsRunInBackground; }
    bool IsEnableLogEngine() const { return Block().IsEnableLogEngine; }
    void SetIsEnableLogEngine(bool value) { Block().IsEnableLogEngine = value; }
    // The text getters return references into the block, so copy a value that must outlast a
    // change of settings.
    const std::string& APIKey() const { return Block().APIKey; }
    const std::string& FacebookPageID() const { return Block().FacebookPageID; }
    const std::string& RemoteConfigID() const { return Block().RemoteConfigID; }
    const std::string& WebClientID() const { return Block().WebClientID; }
    const std::string& StoreUrl() const { return Block().StoreUrl; }
    const std::string& TermsUrl() const { return Block().TermsUrl; }
    const std::string& PrivacyUrl() const { return Block().PrivacyUrl; }
    const std::string& HomePageUrl() const { return Block().HomePageUrl; }
    const std::string& FacebookPageUrl() const { return Block().FacebookPageUrl; }
    const std::string& SupportEmail() const { return Block().SupportEmail; }
    const std::string& AdsGameIdAndroid() const { return Block().AdsGameIdAndroid; }
    const std::string& AdsGameIdIOS() const { return Block().AdsGameIdIOS; }
    const std::string& FilenameGameDB() const { return Block().FilenameGameDB; }
    const std::string& FilenameProjectResources() const { return Block().FilenameProjectResources; }
    int FirebaseMaxRequest() const { return Block().FirebaseMaxRequest; }
    const std::string& APIUrl() const { return Block().APIUrl; }
    const std::string& StorageUrl() const { return Block().StorageUrl; }
    const std::string& DBUrl() const { return Block().DBUrl; }
    // The index as stored, which may lie outside the list. TestChapterPath checks it before use.
    int TestChapterIndex() const { return Block().TestChapterIndex; }
    std::string TestChapterPath() const;  // the current one; empty when there is none
    virtual void NextTestChapter();

    const std::string& GetResourceURL() const { return StorageUrl(); }
    const std::string& GetAPIURL() const { return APIUrl(); }
    virtual std::string GetEnvirontment() const = 0;  // "NULL" when there is none
    // The first three letters of the environment's name in capitals, so the name "NULL" gives
    // "NUL".
    std::string GetPublishPrefix() const;             // "DEV", "STA", "PRO"

protected:
    // Const, yet it returns a block that can be written, which the setters and NextTestChapter
    // rely on. The block must outlive the call, because getters pass on references into it.
    virtual ::GameConfig& Block() const = 0;  // the active environment's settings
};

namespace G {
IGameConfig& GameConfig();  // remote settings once they are there and allowed
}
