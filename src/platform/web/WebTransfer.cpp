#include "platform/web/WebTransfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>

namespace {

// Larger responses would only fill the memory or the disk. The game's database comes as one text.
constexpr size_t MaxTextSize = 32 << 20;
constexpr size_t MaxFileSize = 256 << 20;
constexpr size_t MaxHeadersSize = 1 << 20;

std::string PartOf(const std::string& file) {
    return file + ".part";
}

// A line break inside a header would begin another one (header injection).
std::string HeaderLine(const std::string& name, const std::string& value) {
    // The semicolon is the library's way to send an empty one.
    std::string line = value.empty() ? name + ";" : name + ": " + value;
    std::erase_if(line, [](unsigned char letter) { return letter < ' '; });
    return line;
}

// Requests to this machine bypass the proxy. The player's own list has to be repeated, as the library reads
// it only when it is given none; "*" counts only alone.
std::string WithoutProxy() {
    const std::string thisMachine = "localhost,127.0.0.0/8,::1";
    for (const char* variable : {"no_proxy", "NO_PROXY"}) {
        std::string own = std::getenv(variable) ? std::getenv(variable) : "";
        if (!own.empty()) return own == "*" ? own : own + "," + thisMachine;
    }
    return thisMachine;
}

std::string Trim(const std::string& text) {
    size_t first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

}  // namespace

void WebTransfer::Begin() {
    handle = curl_easy_init();
    hasBegun = true;
    const WebRequestOptions& options = request->options;
    curl_easy_setopt(handle, CURLOPT_URL, options.address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // What a post tells, and its auth token, is for that server alone.
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, options.isPost ? 0L : 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(handle, CURLOPT_NOPROXY, WithoutProxy().c_str());
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Who cancels a transfer does not wait for a DNS server that may never respond.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    // A phone that changes its network leaves dead connections behind.
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPALIVE, 1L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPIDLE, 10L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPINTVL, 5L);
    curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, 256L * 1024);
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");  // compressed, in any way that it can unpack
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, curlError);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &TakeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &TakeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    for (const auto& [name, value] : options.headers)
        headers = curl_slist_append(headers, HeaderLine(name, value).c_str());
    if (options.isPost) {
        headers = curl_slist_append(headers, "Expect:");  // else large bodies wait a second for a go-ahead
        curl_easy_setopt(handle, CURLOPT_POST, 1L);
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, options.body.c_str());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(options.body.size()));
    }
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

WebTransfer::~WebTransfer() {
    if (!handle) return;
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
    DeletePart();
}

long WebTransfer::Status() const {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return status;
}

// ---- While it runs

size_t WebTransfer::TakeHeader(const char* data, size_t size, size_t count, WebTransfer* transfer) {
    std::string line(data, size * count);
    transfer->hasActivity = true;
    transfer->headerBytes += line.size();
    if (transfer->headerBytes > MaxHeadersSize) {
        transfer->problem = "too many headers";
        return 0;
    }
    auto& known = transfer->request->headers;
    if (line.starts_with("HTTP/")) known.clear();  // those so far came with a redirection
    size_t colon = line.find(':');
    if (colon == line.npos) return size * count;
    std::string value = Trim(line.substr(colon + 1));
    auto [header, isNew] = known.try_emplace(Trim(line.substr(0, colon)), value);
    if (!isNew) header->second += ", " + value;
    return size * count;
}

size_t WebTransfer::TakeBody(const char* data, size_t size, size_t count, WebTransfer* transfer) {
    transfer->hasActivity = true;
    transfer->bodyBytes += size * count;
    if (!transfer->Write(data, size * count)) return 0;
    // The length of a compressed response counts what is sent, not what it holds.
    curl_off_t arrived = curl_off_t(transfer->bodyBytes);
    if (transfer->request->headers.contains("Content-Encoding"))
        curl_easy_getinfo(transfer->handle, CURLINFO_SIZE_DOWNLOAD_T, &arrived);
    if (size_t length = transfer->ContentLength())
        transfer->progress = std::min(1.0f, float(arrived) / float(length));
    return size * count;
}

// 0 when the server does not say.
size_t WebTransfer::ContentLength() const {
    curl_off_t length = 0;
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    return size_t(std::clamp<curl_off_t>(length, 0, PTRDIFF_MAX));  // 32 bits would cut a larger one off
}

bool WebTransfer::Write(const char* data, size_t size) {
    bool isFile = !request->options.file.empty() && Status() < 400;
    if (std::max(bodyBytes, ContentLength()) > (isFile ? MaxFileSize : MaxTextSize)) {
        problem = "the response is too large";
        return false;
    }
    if (isFile) {
        if ((output || OpenFile()) && std::fwrite(data, 1, size, output) == size) return true;
        problem = "cannot write " + request->options.file;
        return false;
    }
    request->body.reserve(ContentLength());  // else it is copied each time that it grows
    request->body.append(data, size);
    return true;
}

// ---- The end

void WebTransfer::End(int code) {
    curlCode = code;
    request->status = int(Status());
    if (curlCode == CURLE_OK && request->status < 400 && !request->options.file.empty() && !CompleteFile())
        problem = "cannot write " + request->options.file;
    DeletePart();
    hasEnded = true;
}

bool WebTransfer::OpenFile() {
    const std::string& file = request->options.file;
    std::error_code ignored;  // opening then fails as well
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
    output = std::fopen(PartOf(file).c_str(), "wb");
    return output != nullptr;
}

bool WebTransfer::CompleteFile() {
    const std::string& file = request->options.file;
    if (!output && !OpenFile()) return false;  // an empty body
    bool written = std::fclose(output) == 0;
    output = nullptr;
    if (written && std::rename(PartOf(file).c_str(), file.c_str()) == 0) return true;
    std::remove(PartOf(file).c_str());
    return false;
}

void WebTransfer::DeletePart() {
    if (!output) return;
    std::fclose(std::exchange(output, nullptr));
    std::remove(PartOf(request->options.file).c_str());
}

// ---- What the game sees

void WebTransfer::Report() {
    if (hasEnded) return Finish();
    request->begun = hasBegun;
    request->progress = progress;
}

bool WebTransfer::IsBroken() const {
    return hasEnded && curlCode != CURLE_OK && problem.empty();
}

bool WebTransfer::TakeActivity() {
    return hasActivity.exchange(false);
}

void WebTransfer::Finish() {
    if (!problem.empty())
        request->Finish(WebError::Data, problem);
    else if (curlCode != CURLE_OK)
        request->Finish(WebError::Connection,
                        *curlError ? curlError : curl_easy_strerror(CURLcode(curlCode)));
    else
        request->Finish(WebError::None, "");
}

// ---- Hedged requests

std::shared_ptr<WebTransfer> WebTransfer::CreateHedge() const {
    auto copy = std::make_shared<WebRequest>();
    copy->options = Options();
    copy->options.file += ".hedge";
    auto hedge = std::make_shared<WebTransfer>(copy);
    hedge->isHedge = true;
    return hedge;
}

bool WebTransfer::HasFile() const {
    return request->IsDone() && request->errorKind == WebError::None;
}

void WebTransfer::Follow(const WebTransfer& hedge) {
    const WebRequest& other = *hedge.request;
    if (!other.IsDone()) request->progress = std::max(request->progress, other.Progress());
    if (!hedge.HasFile()) return;
    request->status = other.status;
    request->headers = other.headers;
    const std::string& file = request->options.file;
    bool isHere = std::rename(hedge.Options().file.c_str(), file.c_str()) == 0;
    request->Finish(isHere ? WebError::None : WebError::Data, isHere ? "" : "cannot write " + file);
}
