/*
 * Chooses between the remote and the local settings on each request, and steps through the test
 * dialogues of the active block.
 */
#include "core/config/IGameConfig.h"

#include "core/config/LocalConfig.h"
#include "platform/base/PerGame.h"
#include "platform/text/Utf8.h"

static PerGame<IGameConfig*> remote;

void IGameConfig::SetRemote(IGameConfig* settings) {
    *remote = settings;
}

// Looked up each time: the remote settings arrive, and developers switch them, while the game runs.
IGameConfig& G::GameConfig() {
    LocalConfig& local = LocalConfig::Instance();
    return local.isUsingRemoteConfig && *remote ? **remote : local;
}

std::string IGameConfig::TestChapterPath() const {
    const std::vector<std::string>& paths = Block().TestChapterPath;
    // A negative index becomes a huge unsigned number and so counts as out of range too.
    size_t index = size_t(Block().TestChapterIndex);
    return index < paths.size() ? paths[index] : "";
}

void IGameConfig::NextTestChapter() {
    ::GameConfig& block = Block();
    int count = int(block.TestChapterPath.size());
    ++block.TestChapterIndex;
    // With 3 paths, index 2 becomes 3 and wraps to 0. An empty list must skip this, as a remainder
    // by zero is undefined.
    if (count) block.TestChapterIndex %= count;
}

std::string IGameConfig::GetPublishPrefix() const {
    return Utf8::ToUpper(GetEnvirontment()).substr(0, 3);
}
