#include "engine/net/curl_transfer.h"

#include <sys/stat.h>

#include "engine/net/address.h"

namespace engine {

namespace {

constexpr long connectSeconds = 30;

// Everything else stays as it was built: addresses may hold runs of slashes and text that is escaped already.
std::string WithoutBlanks(std::string_view address) {
    std::string out;
    for (const char c : address) {
        if (c > ' ' && c < 0x7F)
            out += c;
        else
            out += PercentEncoded({&c, 1});
    }
    return out;
}

std::string FormText(const HttpFields& fields) {
    std::string out;
    for (const auto& [name, value] : fields)
        out += (out.empty() ? "" : "&") + PercentEncoded(name) + "=" + PercentEncoded(value);
    return out;
}

bool IsHeaderName(std::string_view name) {
    return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return std::isalnum(c) || std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos;
    });
}

bool IsLoopback(const std::string& address) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    char* host = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK ||
        curl_url_get(url.get(), CURLUPART_HOST, &host, 0) != CURLUE_OK)
        return false;
    std::string name = host;
    curl_free(host);
    return name == "localhost" || name == "[::1]" || name.starts_with("127.");
}

}  // namespace

CurlTransfer::~CurlTransfer() {
    if (m_handle) curl_easy_cleanup(m_handle);
    curl_mime_free(m_form);
    curl_slist_free_all(m_headers);
    if (m_file) std::fclose(m_file);
}

std::string CurlTransfer::Prepare() {
    m_handle = curl_easy_init();
    if (!m_handle) return "no memory";
    const std::string address = WithoutBlanks(m_request.address);
    const std::string& method = m_request.method;

    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(m_handle, option, value); };
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_PATH_AS_IS, 1L);
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, method == "GET" ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    set(CURLOPT_CONNECTTIMEOUT, connectSeconds);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(m_request.timeout * 1000));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_ERRORBUFFER, m_error.data());
    // On a connection that the server has just closed, curl would quietly send a request again. One that changes
    // something must not arrive twice.
    set(CURLOPT_FRESH_CONNECT, method == "POST" ? 1L : 0L);
    if (IsLoopback(address)) set(CURLOPT_PROXY, "");

    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_NOPROGRESS, 0L);

    if (std::string problem = SetBody(); !problem.empty()) return problem;
    return SetHeaders();
}

bool CurlTransfer::Names(std::string_view header) const {
    return std::any_of(m_request.headers.begin(), m_request.headers.end(), [header](const auto& field) {
        return field.first.size() == header.size() && curl_strnequal(field.first.data(), header.data(), header.size());
    });
}

void CurlTransfer::AddHeader(const std::string& line) {
    m_headers = curl_slist_append(m_headers, line.c_str());
}

std::string CurlTransfer::SetHeaders() {
    for (const auto& [name, value] : m_request.headers) {
        if (!IsHeaderName(name)) return "a header's name is not valid";
        if (value.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
            return "the header " + name + " holds a line break or a null";
        AddHeader(value.find_first_not_of(" \t") == std::string::npos ? name + ";" : name + ": " + value);
    }
    AddHeader("Expect:");  // curl would wait a second for servers that don't know it
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, m_headers);
    return {};
}

std::string CurlTransfer::SetBody() {
    const std::string& method = m_request.method;
    if (auto* bytes = std::get_if<HttpBytes>(&m_request.body)) {
        if (!Names("Content-Type")) AddHeader("Content-Type: " + bytes->contentType);
        SetBytes(std::move(bytes->bytes));
    } else if (auto* form = std::get_if<HttpUrlForm>(&m_request.body)) {
        SetBytes(FormText(form->fields));
    } else if (auto* parts = std::get_if<HttpMultipart>(&m_request.body)) {
        m_form = curl_mime_init(m_handle);
        for (const auto& [name, value] : parts->fields) {
            curl_mimepart* part = curl_mime_addpart(m_form);
            curl_mime_name(part, name.c_str());
            curl_mime_data(part, value.data(), value.size());
        }
        curl_easy_setopt(m_handle, CURLOPT_MIMEPOST, m_form);
    } else if (auto* file = std::get_if<HttpFile>(&m_request.body)) {
        if (std::string problem = SetFile(*file); !problem.empty()) return problem;
    } else if (method == "HEAD") {
        curl_easy_setopt(m_handle, CURLOPT_NOBODY, 1L);
    } else if (method == "POST" || method == "PUT") {
        AddHeader("Content-Type:");
        SetBytes({});
    }
    const bool hasBody = !std::holds_alternative<std::monostate>(m_request.body);
    if (hasBody || (method != "GET" && method != "HEAD"))
        curl_easy_setopt(m_handle, CURLOPT_CUSTOMREQUEST, method.c_str());
    return {};
}

void CurlTransfer::SetBytes(std::string bytes) {
    m_bytes = std::move(bytes);
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_bytes.size()));
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDS, m_bytes.data());
}

std::string CurlTransfer::SetFile(const HttpFile& file) {
    m_file = std::fopen(file.path.c_str(), "rb");
    struct stat info{};
    if (!m_file || fstat(fileno(m_file), &info) != 0 || !S_ISREG(info.st_mode))
        return "cannot read " + file.path.filename().string();
    if (!Names("Content-Type")) AddHeader("Content-Type: " + file.contentType);
    curl_easy_setopt(m_handle, CURLOPT_UPLOAD, 1L);
    curl_easy_setopt(m_handle, CURLOPT_INFILESIZE_LARGE, static_cast<curl_off_t>(info.st_size));
    curl_easy_setopt(m_handle, CURLOPT_READFUNCTION, &OnRead);
    curl_easy_setopt(m_handle, CURLOPT_READDATA, this);
    curl_easy_setopt(m_handle, CURLOPT_SEEKFUNCTION, &OnSeek);
    curl_easy_setopt(m_handle, CURLOPT_SEEKDATA, this);
    return {};
}

double CurlTransfer::SecondsToStall() const {
    return m_request.stallLimit - std::chrono::duration<double>(SteadyClock::now() - m_lastMoved).count();
}

HttpReply CurlTransfer::Finish(CURLcode result) {
    if (!Count(0)) return HttpReply::TooLarge();
    if (result != CURLE_OK) return HttpReply::Failure(m_error[0] ? m_error.data() : curl_easy_strerror(result));
    long status = 0;
    curl_easy_getinfo(m_handle, CURLINFO_RESPONSE_CODE, &status);
    HttpReply reply = HttpReply::Answer(static_cast<int>(status), std::move(m_reply.body));
    reply.headers = std::move(m_reply.headers);
    return reply;
}

bool CurlTransfer::Count(size_t bytes) {
    m_received += bytes;
    return m_received <= m_request.sizeLimit;
}

size_t CurlTransfer::OnHeader(char* data, size_t size, size_t count, void* self) {
    if (!static_cast<CurlTransfer*>(self)->Count(size * count)) return 0;
    std::string_view line(data, size * count);
    HttpReply& reply = static_cast<CurlTransfer*>(self)->m_reply;
    if (line.starts_with("HTTP/")) {  // a redirect is followed by the next answer
        reply.headers.clear();
        reply.body.clear();
    }
    auto trimmed = [](std::string_view text) {
        size_t first = text.find_first_not_of(" \t\r\n");
        if (first == std::string_view::npos) return std::string();
        return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1));
    };
    if (size_t colon = line.find(':'); colon != std::string_view::npos && colon > 0)
        reply.headers.emplace_back(line.substr(0, colon), trimmed(line.substr(colon + 1)));
    return size * count;
}

size_t CurlTransfer::OnBody(char* data, size_t size, size_t count, void* self) {
    if (!static_cast<CurlTransfer*>(self)->Count(size * count)) return 0;
    static_cast<CurlTransfer*>(self)->m_reply.body.append(data, size * count);
    return size * count;
}

size_t CurlTransfer::OnRead(char* data, size_t size, size_t count, void* self) {
    FILE* file = static_cast<CurlTransfer*>(self)->m_file;
    size_t read = std::fread(data, 1, size * count, file);
    return std::ferror(file) ? CURL_READFUNC_ABORT : read;
}

int CurlTransfer::OnSeek(void* self, curl_off_t offset, int origin) {
    return fseeko(static_cast<CurlTransfer*>(self)->m_file, offset, origin) == 0 ? CURL_SEEKFUNC_OK
                                                                                 : CURL_SEEKFUNC_FAIL;
}

int CurlTransfer::OnProgress(void* self, curl_off_t downTotal, curl_off_t down, curl_off_t upTotal, curl_off_t up) {
    auto& transfer = *static_cast<CurlTransfer*>(self);
    if (down + up != transfer.m_moved) {
        transfer.m_moved = down + up;
        transfer.m_lastMoved = SteadyClock::now();
    }
    auto share = [](curl_off_t part, curl_off_t whole) {
        return whole > 0 ? std::min(1.f, static_cast<float>(part) / static_cast<float>(whole)) : 0.f;
    };
    transfer.m_progress->uploaded = share(up, upTotal);
    transfer.m_progress->downloaded = share(down, downTotal);
    return 0;
}

}  // namespace engine
