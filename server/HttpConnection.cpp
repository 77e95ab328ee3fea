/*
 * Turns the bytes of a non-blocking socket into requests and sends the responses piece by piece.
 * Receive collects bytes, TakeRequest reads the head once and then waits for the whole body,
 * Respond prepares an answer, and repeated calls of Send carry it out. Two values hold the state:
 * bodyStart is 0 until a head has been read, and the response's head is empty while there is
 * nothing to send.
 */
#include "HttpConnection.h"

#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <stdexcept>

#include "Limits.h"
#include "platform/text/ParseNumber.h"
#include "platform/web/Gzip.h"

namespace {

constexpr size_t ChunkSize = 256 << 10;  // what one call receives or sends at most

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

// Takes the text up to `end` away from `text`, and `end` as well.
std::string_view CutOff(std::string_view& text, std::string_view end) {
    // Without `end` in it, the whole text is taken and nothing remains. From "GET /a HTTP/1.1", a
    // space cuts off "GET" and leaves "/a HTTP/1.1".
    size_t length = std::min(text.find(end), text.size());
    std::string_view first = text.substr(0, length);
    text.remove_prefix(std::min(length + end.size(), text.size()));
    return first;
}

// Holds for the body as it is sent and again for what it unpacks to, as a small gzip can become
// very large.
size_t MaxSizeOf(const HttpRequest& request) {
    return request.path.ends_with("/CloudSave") ? Limits::Save : Limits::Request;
}

}  // namespace

HttpConnection::~HttpConnection() {
    close(socket);
}

// ---- Requests

bool HttpConnection::Receive() {
    // One buffer serves all connections, so they must all be used from the same thread.
    static std::array<char, ChunkSize> chunk;
    ssize_t count = recv(socket, chunk.data(), chunk.size(), MSG_DONTWAIT);
    if (count < 0 && (errno == EAGAIN || errno == EINTR)) return true;
    if (count <= 0) return false;
    // The rest of a skipped body comes first. With 100 bytes unread and 300 received, 100 are
    // dropped and 200 begin the next request.
    size_t skipped = std::min(unread, size_t(count));
    unread -= skipped;
    received.append(chunk.data() + skipped, size_t(count) - skipped);
    lastActivity = Clock::now();
    return true;
}

std::optional<HttpRequest> HttpConnection::TakeRequest() {
    if (!bodyStart) {
        size_t length = std::string_view(received).substr(0, Limits::Head).find("\r\n\r\n");
        if (length != std::string::npos)
            ReadHead(length);
        else if (received.size() >= Limits::Head)
            throw std::runtime_error("a request does not come to its point");
    }
    // A request that is too large has a bodySize of 0 by now, so it is handed out at once, while
    // Receive still drops its body.
    if (!bodyStart || received.size() < bodyStart + bodySize) return std::nullopt;

    request.body = received.substr(bodyStart, bodySize);
    if (request.isGzip) {
        std::optional<std::string> body = Gunzip(request.body, MaxSizeOf(request));
        request.isTooLarge |= !body;
        request.body = std::move(body).value_or("");
    }
    received = received.substr(bodyStart + bodySize);  // a new text, as the old one keeps its memory
    bodyStart = 0;
    return std::move(request);
}

void HttpConnection::ReadHead(size_t length) {
    std::string_view rest(received.data(), length);
    std::string_view first = CutOff(rest, "\r\n");
    request.method = CutOff(first, " ");
    request.path = CutOff(first, " ");
    if (!first.starts_with("HTTP/1.")) throw std::runtime_error("this is no request");

    // The request is used again for the next one on this connection, so whatever a header may
    // leave out is reset here. Otherwise the auth token of the request before could linger.
    bodySize = 0;
    request.authToken.clear();
    request.acceptsGzip = request.isGzip = false;
    while (!rest.empty()) {
        std::string_view value = CutOff(rest, "\r\n");
        std::string_view name = CutOff(value, ":");
        // The game always says how long a request is.
        if (EqualsIgnoreCase(name, "Transfer-Encoding"))
            throw std::runtime_error("a request without a length");
        if (EqualsIgnoreCase(name, "Player-Proof"))
            request.authToken = value.substr(std::min(value.find_first_not_of(' '), value.size()));
        if (EqualsIgnoreCase(name, "Accept-Encoding")) request.acceptsGzip = value.find("gzip") != value.npos;
        if (EqualsIgnoreCase(name, "Content-Encoding")) request.isGzip = value.find("gzip") != value.npos;
        if (!EqualsIgnoreCase(name, "Content-Length")) continue;
        int64_t size = ParseInt64(value).value_or(-1);
        if (size < 0) throw std::runtime_error("a request without a valid length");
        bodySize = size_t(size);
    }
    // The 4 bytes are the line ends that close the head: after a head of 100 bytes, the body
    // starts at 104. So it is never 0 once a head has been read.
    bodyStart = length + 4;

    request.isTooLarge = bodySize > MaxSizeOf(request);
    if (request.isTooLarge) SkipBody();
}

// It is received all the same: the game could not read the response if the connection were closed before.
void HttpConnection::SkipBody() {
    // No more than the body itself, since the next request may follow it already. Of a body of
    // 100,000 bytes with 3,000 here, those are erased and 97,000 stay unread.
    size_t here = std::min(bodySize, received.size() - bodyStart);
    received.erase(bodyStart, here);
    unread = bodySize - here;
    bodySize = 0;
}

// ---- Responses

void HttpConnection::Respond(HttpResponse next, double seconds) {
    // Replaces whatever is being sent, so the response before must be finished: IsResponding is
    // false then.
    response = std::move(next);
    head = "HTTP/1.1 " + std::to_string(response.status) +
           " \r\nServer: game\r\nContent-Type: " + response.type +
           (response.isGzip ? "\r\nContent-Encoding: gzip" : "") +
           "\r\nContent-Length: " + std::to_string(response.size) + "\r\n\r\n";
    sent = 0;
    responseStart = Clock::now();
    responseSeconds = seconds;
}

size_t HttpConnection::Due() const {
    double passed = std::chrono::duration<double>(Clock::now() - responseStart).count();
    // Also keeps a duration of 0 away from the division below. Otherwise the head is due at once
    // and the body evenly: of 1,000 bytes in 10 seconds, 250 after 2.5.
    if (passed >= responseSeconds) return Total();
    return head.size() + size_t(double(response.size) * passed / responseSeconds);
}

bool HttpConnection::IsThrottled() const {
    return IsResponding() && sent >= Due();
}

bool HttpConnection::Send() {
    static std::array<char, ChunkSize> chunk;
    // Only valid while a response is under way; after one, `sent` still has its old value and the
    // difference would wrap around. During one, Due never falls behind what was sent.
    size_t length = std::min(Due() - sent, chunk.size());
    std::span<char> rest(chunk.data(), length);
    if (sent < head.size()) {
        size_t count = head.copy(rest.data(), rest.size(), sent);
        rest = rest.subspan(count);
    }
    // The head may have filled the front of the chunk, so the body's offset is counted from the
    // first byte after it. With a head of 100 bytes, nothing sent and a length of 300, 200 bytes
    // are read from 0; with 5,000 sent, reading starts at 4,900.
    if (!rest.empty()) response.read(sent + length - rest.size() - head.size(), rest);

    // Without MSG_NOSIGNAL, a connection closed by the other side could end the whole process with
    // SIGPIPE.
    ssize_t count = send(socket, chunk.data(), length, MSG_DONTWAIT | MSG_NOSIGNAL);
    if (count < 0) return errno == EAGAIN || errno == EINTR;
    // The socket may take less than it was offered. The remainder is then read once more, so
    // `read` has to give the same bytes for the same range.
    sent += size_t(count);
    lastActivity = Clock::now();
    if (sent == Total()) {
        head.clear();
        response = {};
    }
    return true;
}
