#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/routine/AsyncOperation.h"

// An asset on its way.
class AssetLoad : public AsyncOperation {
public:
    std::shared_ptr<Asset> asset;  // null until done, and when there is none of this name and type

    template <class T>
    std::shared_ptr<T> Get() const {
        return std::dynamic_pointer_cast<T>(asset);
    }

    // Called once, when its turn has come: takes what `read` gives, or its error.
    void Finish(const std::function<std::shared_ptr<Asset>()>& read);
};

// The assets that come with the program, by path without extension: "Prefabs/UIManager", "SFX/click". Each
// kind has a folder of its own in content/. A missing one is null, without an error. Keep what you need
// often: once nobody holds an asset, the next load reads its file again.
class Resources {
public:
    static std::shared_ptr<Asset> Load(std::string_view type, std::string_view path);
    static std::shared_ptr<AssetLoad> LoadAsync(std::string_view type, std::string_view path);
    static std::vector<std::shared_ptr<Asset>> LoadFolder(std::string_view type, std::string_view folder);
    static std::vector<std::string> List(std::string_view type, std::string_view folder = "");  // paths

    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::dynamic_pointer_cast<T>(Load(T::AssetType, path));
    }
    template <class T>
    static std::shared_ptr<AssetLoad> LoadAsync(std::string_view path) {
        return LoadAsync(T::AssetType, path);
    }
    template <class T>
    static std::vector<std::shared_ptr<T>> LoadFolder(std::string_view folder) {
        std::vector<std::shared_ptr<T>> found;
        for (auto& asset : LoadFolder(T::AssetType, folder))
            found.push_back(std::static_pointer_cast<T>(asset));
        return found;
    }

    // Everything of this type that somebody holds at the moment.
    static std::vector<std::shared_ptr<Asset>> Loaded(std::string_view type);

    // Lets go of what nothing else holds. Done on a later frame.
    static AsyncOperationPtr ReleaseUnused();

    // How much of a frame asynchronous loads may take: High while nobody minds slow frames, as behind a
    // loading overlay.
    enum class Priority { Low, High };
    static void SetLoadingPriority(Priority priority);

    static void FinishLoads();  // called by the frame loop only; also finishes the loads of bundles
};
