#include "platform/web/WebTransfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>

#include "platform/web/Gzip.h"
#include "platform/web/WebThread.h"

namespace {

// Larger responses would only fill the memory or the disk. The game's database comes as one text.
constexpr size_t MaxTextSize = 32 << 20;
constexpr size_t MaxFileSize = 256 << 20;
constexpr size_t MaxHeadersSize = 1 << 20;

// Each hedge has its own, as several may write at the same time.
std::string PartOf(const std::string& file, bool isHedge) {
    static int hedges = 0;
    return file + ".part" + (isHedge ? std::to_string(++hedges) : "");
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

WebTransfer::WebTransfer(WebThread& thread, WebRequestPtr sent, bool isHedge)
    : thread(thread),
      request(std::move(sent)),
      isHedge(isHedge),
      part(PartOf(request->options.file, isHedge)),
      state(TakesSlot() ? State::Queued : State::Running) {
    thread.Add(*this);
}

WebTransfer::~WebTransfer() {
    if (!IsComplete() && !HasFailed()) thread.Cancel(*this);
    if (!handle) return;
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
    DeletePart();
}

void WebTransfer::Begin() {
    state = State::Running;
    handle = curl_easy_init();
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
    // A phone that changes its network leaves dead connections behind. Keepalive finds those that are in use.
    // An idle one is reused for less time than a hedge waits, and never for a hedge. With HTTP/2 all requests
    // would share one, which stays open when they are cancelled.
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPALIVE, 1L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPIDLE, 10L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPINTVL, 5L);
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, 5L);
    if (isHedge) curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(handle, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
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
        // A save of some years would not get through a slow network within the timeout.
        constexpr size_t MaxPlainSize = 512 << 10;
        if (options.body.size() > MaxPlainSize) {
            packed = Gzip(options.body);
            headers = curl_slist_append(headers, "Content-Encoding: gzip");
        }
        const std::string& sent = packed.empty() ? options.body : packed;
        curl_easy_setopt(handle, CURLOPT_POST, 1L);
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, sent.c_str());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(sent.size()));
    }
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

long WebTransfer::Status() const {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return status;
}

// ---- While it runs

size_t WebTransfer::TakeHeader(const char* data, size_t size, size_t count, WebTransfer* transfer) {
    std::string line(data, size * count);
    transfer->headerBytes += line.size();
    if (transfer->headerBytes > MaxHeadersSize) {
        transfer->problem = "too many headers";
        return 0;
    }
    auto& known = transfer->responseHeaders;
    if (line.starts_with("HTTP/")) known.clear();  // those so far came with a redirection
    size_t colon = line.find(':');
    if (colon == line.npos) return size * count;
    std::string value = Trim(line.substr(colon + 1));
    auto [header, isNew] = known.try_emplace(Trim(line.substr(0, colon)), value);
    if (!isNew) header->second += ", " + value;
    return size * count;
}

size_t WebTransfer::TakeBody(const char* data, size_t size, size_t count, WebTransfer* transfer) {
    transfer->bodyBytes += size * count;
    if (!transfer->Write(data, size * count)) return 0;
    // The length of a compressed response counts what is sent, not what it holds.
    curl_off_t arrived = curl_off_t(transfer->bodyBytes);
    if (transfer->responseHeaders.contains("Content-Encoding"))
        curl_easy_getinfo(transfer->handle, CURLINFO_SIZE_DOWNLOAD_T, &arrived);
    size_t length = transfer->ContentLength();
    if (length > 0 && transfer->Status() < 400)  // an error page is no progress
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
    if (std::max<size_t>(bodyBytes, ContentLength()) > (isFile ? MaxFileSize : MaxTextSize)) {
        problem = "the response is too large";
        return false;
    }
    if (isFile) {
        hasActivity = true;
        if ((output || OpenFile()) && std::fwrite(data, 1, size, output) == size) return true;
        problem = "cannot write " + request->options.file;
        return false;
    }
    body.reserve(ContentLength());  // else it is copied each time that it grows
    body.append(data, size);
    return true;
}

// ---- The end

void WebTransfer::End(int code) {
    curlCode = code;
    bool isWhole = curlCode == CURLE_OK && Status() < 400;
    if (isWhole && !request->options.file.empty() && !CompleteFile())
        problem = "cannot write " + request->options.file;
    DeletePart();
    state = isWhole && problem.empty() ? State::Complete : State::Failed;
}

bool WebTransfer::OpenFile() {
    std::error_code ignored;  // opening then fails as well
    std::filesystem::create_directories(std::filesystem::path(part).parent_path(), ignored);
    output = std::fopen(part.c_str(), "wb");
    return output != nullptr;
}

bool WebTransfer::CompleteFile() {
    if (!output && !OpenFile()) return false;  // an empty body
    bool written = std::fclose(std::exchange(output, nullptr)) == 0;
    if (written && std::rename(part.c_str(), request->options.file.c_str()) == 0) return true;
    std::remove(part.c_str());
    return false;
}

void WebTransfer::DeletePart() {
    if (!output) return;
    std::fclose(std::exchange(output, nullptr));
    std::remove(part.c_str());
}

// ---- What the game sees

bool WebTransfer::TakeActivity() {
    return state == State::Queued || hasActivity.exchange(false);
}

void WebTransfer::Report() {
    request->begun |= state != State::Queued;
    request->progress = std::max<float>(request->progress, progress);
}

void WebTransfer::Finish() {
    request->status = int(Status());
    request->headers = std::move(responseHeaders);
    request->body = std::move(body);
    if (!problem.empty())
        request->Finish(WebError::Data, problem);
    else if (curlCode != CURLE_OK)
        request->Finish(WebError::Connection,
                        *curlError ? curlError : curl_easy_strerror(CURLcode(curlCode)));
    else
        request->Finish(WebError::None, "");
}
