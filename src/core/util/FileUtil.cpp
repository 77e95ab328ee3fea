/*
 * Copies files and works with folders on top of Files, and captures the screen. CopyFile and
 * GetScreenshot are routines that run over several frames and report through a callback; the rest
 * returns when its work is done. CopyFile takes web paths through Web and others through
 * CopyPlainFile, then uses IsFileLocked to wait for the source.
 */
#include "core/util/FileUtil.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include "platform/draw/Renderer.h"
#include "platform/web/Web.h"

namespace fs = std::filesystem;

// ---- Copying

Routine FileUtil::CopyFile(std::string source, std::string target, CopyCallback completion) {
    // The paths are taken by value, because the routine still needs them after it was suspended.
    // The completion is called on failure too, with success false.
    fs::path targetPath = target;
    std::string targetFolder = targetPath.parent_path();
    Log::Info("[FileUtil] COPY FILE " + source + " TO " + target);
    Log::Info("[FileUtil] COPY FILE START : [" + fs::path(source).parent_path().string() +
              "]. target path : [" + targetFolder + "]. Filename : [" + targetPath.filename().string() + "]");

    bool success;
    if (Files::IsWebPath(source)) {
        WebRequestPtr request = Web::GetFile(source, target);
        co_await request;
        success = request->Error().empty();
        if (!success)
            Log::Error("[FileUtil] Copy File error " + source + " with message : " + request->Error());
    } else {
        // The wait below tests that the source exists first: IsFileLocked calls a missing file
        // locked, and the loop would never end.
        success = CopyPlainFile(source, target);
        while (success && Files::Exists(source) && IsFileLocked(source)) co_await NextFrame();
    }

    completion(source, target, success);
    Log::Info(std::string("[FileUtil] COPY FILE ") + (success ? "SUCCESS" : "FAILED") + " : [" + source +
              "]. target path : [" + target + "]");
}

bool FileUtil::CopyPlainFile(const std::string& source, const std::string& target) {
    // Stands when Files::Copy returns false without throwing; an exception replaces it with its
    // own text.
    std::string problem = "no such file";
    try {
        if (Files::Copy(source, target)) return true;
    } catch (const std::exception& error) {
        problem = error.what();
    }
    Log::Error("[FileUtil] Copy File error " + source + " with message : " + problem);
    return false;
}

// ---- Files

void FileUtil::WriteFile(const std::string& folder, std::string_view fileName, std::string_view content) {
    Files::Write(Files::Inside(folder, fileName), content);
}

bool FileUtil::IsFileLocked(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return true;
    // Tries for the lock without waiting. Only locks taken with flock are noticed, and one gained
    // by this trial goes again with the close below.
    bool isLocked = flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    close(file);
    return isLocked;
}

bool FileUtil::NotAssetFile(std::string_view path) {
    constexpr std::string_view extensions[] = {".meta", ".cs", ".manifest", ".DS_Store"};
    return std::any_of(std::begin(extensions), std::end(extensions),
                       [&](std::string_view extension) { return path.ends_with(extension); });
}

// ---- Folders

void FileUtil::CreateFolder(const std::string& path) {
    fs::create_directories(path);
}

void FileUtil::EmptyFolder(const std::string& path) {
    // Makes a missing folder first, so afterwards there is an empty one in either case.
    CreateFolder(path);
    Files::Empty(path);
}

std::vector<std::string> FileUtil::GetFilesFullnameInFolder(const std::string& path) {
    std::vector<std::string> files = Files::List(path);
    for (std::string& file : files) file = path + "/" + file;
    return files;
}

std::vector<FileUtil::FileInfo> FileUtil::GetFilesInfoInFolder(const std::string& path) {
    std::vector<FileInfo> infos;
    for (const std::string& name : Files::List(path)) {
        std::string file = path + "/" + name;
        // A file whose times can't be read stays in the list, with default times.
        infos.push_back({name, Files::Size(file), Files::TimesOf(file).value_or(Files::Times())});
    }
    return infos;
}

std::string FileUtil::GetLocalFilePath(const std::string& folder, const std::string& filePath) {
    std::string holder = fs::path(filePath).parent_path();
    // Gives the file's folder, not the file. For folder "/a", "/a/b/c.txt" gives "/a/b", while
    // "/a/c.txt" gives "", as it lies in no subfolder. The added slash keeps "/ab" from passing as
    // part of "/a".
    return holder.starts_with(folder + "/") && Files::Exists(filePath) ? holder : "";
}

// ---- The screen

Routine FileUtil::GetScreenshot(Callback<std::string> callback) {
    // Reading waits until the frame is drawn, or the picture could be incomplete.
    co_await EndOfFrame();
    callback(Renderer::ReadScreen().EncodeJpeg());
}
