#pragma once
#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <cstdio>

#include "engine/net/http.h"

namespace engine {

/// Written by the network's thread, read by the caller's.
struct HttpProgress {
    std::atomic<float> uploaded = 0;
    std::atomic<float> downloaded = 0;
};

/// One exchange as curl sees it: options set from a request, a reply filled by curl's callbacks.
class CurlTransfer {
public:
    CurlTransfer(HttpRequest request, std::shared_ptr<HttpProgress> progress)
        : m_request(std::move(request)), m_progress(std::move(progress)) {}
    ~CurlTransfer();
    CurlTransfer(const CurlTransfer&) = delete;
    CurlTransfer& operator=(const CurlTransfer&) = delete;

    /// Empty when the request can be sent, else what is wrong with it.
    std::string Prepare();
    double SecondsToStall() const;
    /// The reply once curl has ended the transfer with this result.
    HttpReply Finish(CURLcode result);

    CURL* Handle() const { return m_handle; }

private:
    std::string SetHeaders();
    std::string SetBody();
    void SetBytes(std::string bytes);
    std::string SetFile(const HttpFile& file);
    void AddHeader(const std::string& line);
    bool Names(std::string_view header) const;

    bool Count(size_t bytes);  // false once the answer is too large

    static size_t OnHeader(char* data, size_t size, size_t count, void* self);
    static size_t OnBody(char* data, size_t size, size_t count, void* self);
    static size_t OnRead(char* data, size_t size, size_t count, void* self);
    static int OnSeek(void* self, curl_off_t offset, int origin);
    static int OnProgress(void* self, curl_off_t downTotal, curl_off_t down, curl_off_t upTotal, curl_off_t up);

    using SteadyClock = std::chrono::steady_clock;

    HttpRequest m_request;
    HttpReply m_reply;
    std::shared_ptr<HttpProgress> m_progress;
    std::string m_bytes;
    CURL* m_handle = nullptr;
    curl_slist* m_headers = nullptr;
    curl_mime* m_form = nullptr;
    FILE* m_file = nullptr;
    size_t m_received = 0;
    curl_off_t m_moved = 0;
    SteadyClock::time_point m_lastMoved = SteadyClock::now();
    std::array<char, CURL_ERROR_SIZE> m_error{};
};

}  // namespace engine
