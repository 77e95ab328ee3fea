#pragma once

#include <functional>
#include <string>

#include "platform/assets/Resources.h"

// What Resources and AssetBundle share: turning bytes into assets, now or in a later frame.

// Throws when the bytes are damaged. `file` names them in messages.
std::shared_ptr<Asset> ReadAsset(const AssetKind& kind, const std::string& name, const std::string& file,
                                 std::string bytes);

// Everything of this type that somebody still holds, in the order of loading.
std::vector<std::shared_ptr<Asset>> LoadedAssets(std::string_view type);

// Run `read` in a later frame: some at a time, so that no frame takes long.
void RunLater(std::function<void()> read);
std::shared_ptr<AssetLoad> ReadAsync(std::function<std::shared_ptr<Asset>()> read);
// The budget of a frame is counted in bytes, not in time, so that a game runs the same way on every machine.
void FinishReads(size_t bytes);
