#include "engine/net/curl_http_client.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <fstream>
#include <mutex>
#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Answers with exact bytes, and keeps those that it was sent.
class RawServer {
public:
    // Returns what to send; the connection is closed after it. "stall" sends nothing and keeps the connection open.
    using Reply = std::function<std::string(const std::string& request)>;

    explicit RawServer(Reply reply) : m_reply(std::move(reply)) {
        m_socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(m_socket, reinterpret_cast<sockaddr*>(&place), size);
        listen(m_socket, 64);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        m_thread = std::thread([this] { Run(); });
    }
    ~RawServer() {
        shutdown(m_socket, SHUT_RDWR);
        m_thread.join();
        close(m_socket);
        for (auto& thread : m_connections) thread.join();
    }

    std::vector<std::string> Requests() {
        std::lock_guard lock(m_mutex);
        return m_requests;
    }

    std::string address;

private:
    void Run() {
        for (int connection; (connection = accept(m_socket, nullptr, nullptr)) >= 0;)
            m_connections.emplace_back([this, connection] { Serve(connection); });
    }
    void Serve(int connection) {
        const std::string request = Receive(connection);
        {
            std::lock_guard lock(m_mutex);
            m_requests.push_back(request);
        }
        const std::string reply = m_reply(request);
        if (reply == "stall") {
            char byte;
            while (recv(connection, &byte, 1, 0) > 0) continue;  // until the client gives up
        }
        for (size_t sent = 0; sent < reply.size();) {
            ssize_t count = send(connection, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<size_t>(count);
        }
        close(connection);
    }
    static std::string Receive(int connection) {
        std::string request;
        char buffer[65536];
        for (;;) {
            if (size_t end = request.find("\r\n\r\n"); end != std::string::npos) {
                size_t length = request.find("Content-Length: ");
                size_t body = length < end ? std::stoul(request.substr(length + 16, 12)) : 0;
                if (request.size() >= end + 4 + body) return request;
            }
            ssize_t count = recv(connection, buffer, sizeof buffer, 0);
            if (count <= 0) return request;
            request.append(buffer, static_cast<size_t>(count));
        }
    }

    Reply m_reply;
    int m_socket;
    std::mutex m_mutex;
    std::vector<std::string> m_requests;
    std::vector<std::thread> m_connections;
    std::thread m_thread;
};

std::string Text(const std::string& status, const std::string& body, const std::string& headers = "") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers + "\r\n" +
           body;
}

void PollUntil(HttpClient& client, const std::function<bool()>& done) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!done() && std::chrono::steady_clock::now() < limit) {
        client.Wait(0.05);
        client.Poll();
    }
    ASSERT_TRUE(done());
}

HttpReply Ask(HttpClient& client, HttpRequest request) {
    std::optional<HttpReply> answer;
    client.Send(std::move(request), [&](const HttpReply& reply) { answer = reply; });
    PollUntil(client, [&] { return answer.has_value(); });
    return answer.value_or(HttpReply{});
}

TEST(CurlHttpClient, TellsFailedConnectionsFromErrorAnswers) {
    RawServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /ok")) return Text("200 OK", "body", "X-Kind: a\r\n");
        if (request.starts_with("GET /empty")) return "HTTP/1.1 204 No Content\r\n\r\n";
        if (request.starts_with("GET /missing")) return Text("404 Not Found", "why");
        if (request.starts_with("POST /broken")) return Text("500 Oops", "{}");
        if (request.starts_with("GET /cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
        if (request.starts_with("GET /noise")) return "\x01\x02\x03";
        if (request.starts_with("GET /moved")) return Text("302 Found", "old", "Location: /ok\r\n");
        if (request.starts_with("POST /moved")) return Text("302 Found", "old", "Location: /ok\r\n");
        return "stall";
    });
    CurlHttpClient client;
    const std::string& base = server.address;
    constexpr auto success = HttpOutcome::Success;
    constexpr auto connection = HttpOutcome::ConnectionError;
    constexpr auto protocol = HttpOutcome::ProtocolError;
    const struct {
        std::string name;
        HttpRequest request;
        HttpOutcome outcome;
        int status;
        std::string body;
    } cases[] = {
        {"success", {.address = base + "/ok"}, success, 200, "body"},
        {"no content", {.address = base + "/empty"}, success, 204, ""},
        {"not found", {.address = base + "/missing"}, protocol, 404, "why"},
        {"server error", {.method = "POST", .address = base + "/broken"}, protocol, 500, "{}"},
        {"get is redirected", {.address = base + "/moved"}, success, 200, "body"},
        {"post is not", {.method = "POST", .address = base + "/moved"}, success, 302, "old"},
        {"cut off half-way", {.address = base + "/cut"}, connection, 0, ""},
        {"not HTTP", {.address = base + "/noise"}, connection, 0, ""},
        {"stalled", {.address = base + "/stall", .stallLimit = 0.1}, connection, 0, ""},
        {"too slow", {.address = base + "/stall", .timeout = 0.1}, connection, 0, ""},
        {"too large", {.address = base + "/ok", .sizeLimit = 50}, connection, 0, ""},
        {"nobody listens", {.address = "http://127.0.0.1:1/"}, connection, 0, ""},
        {"not an address", {.address = "nonsense"}, connection, 0, ""},
        {"local file", {.address = "file:///etc/hostname"}, connection, 0, ""},
        {"line break in a header", {.address = base + "/ok", .headers = {{"A", "b\r\nC: d"}}}, connection, 0, ""},
        {"line break in a name", {.address = base + "/ok", .headers = {{"A\n", "b"}}}, connection, 0, ""},
        {"missing file",
         {.method = "PUT", .address = base + "/ok", .body = HttpFile{"/nowhere/a.png", "image/png"}},
         connection,
         0,
         ""},
    };
    for (const auto& expected : cases) {
        const HttpReply reply = Ask(client, expected.request);
        EXPECT_EQ(reply.outcome, expected.outcome) << expected.name << ": " << reply.error;
        EXPECT_EQ(reply.status, expected.status) << expected.name;
        EXPECT_EQ(reply.body, expected.body) << expected.name;
        EXPECT_EQ(reply.error.empty(), reply.Succeeded()) << expected.name;
        EXPECT_EQ(reply.isTooLarge, std::string_view(expected.name) == "too large") << expected.name;
    }
    EXPECT_EQ(Ask(client, {.address = base + "/ok"}).Header("x-kind"), "a");
}

TEST(CurlHttpClient, SendsRequestsAsTheyWereBuilt) {
    RawServer server([](const std::string&) { return Text("200 OK", ""); });
    CurlHttpClient client;
    Ask(client, {.address = server.address + "/pkgs//a b/è?c=%20[0]",
                 .headers = {{"Zeta", "1"}, {"agent-shop-name", ""}, {"Alpha", "Caffè"}}});
    Ask(client, {.method = "HEAD", .address = server.address + "/x/../y"});
    Ask(client, {.method = "POST", .address = server.address + "/json", .body = HttpBytes{"{\"a\":1}"}});
    Ask(client, {.method = "DELETE", .address = server.address + "/it"});
    Ask(client, {.method = "POST", .address = server.address, .body = HttpUrlForm{{{"body", "è&="}, {"b", ""}}}});
    Ask(client, {.method = "POST",
                 .address = server.address,
                 .body = HttpMultipart{{{"username", "anna"}, {"password", "a\r\n--b"}}}});

    const auto sent = server.Requests();
    ASSERT_EQ(sent.size(), 6u);
    EXPECT_THAT(sent[0], StartsWith("GET /pkgs//a%20b/%C3%A8?c=%20[0] HTTP/1.1\r\n"));
    EXPECT_THAT(sent[0], HasSubstr("\r\nZeta: 1\r\nagent-shop-name:\r\nAlpha: Caffè\r\n"));
    EXPECT_THAT(sent[1], StartsWith("HEAD /x/../y HTTP/1.1\r\n"));
    EXPECT_THAT(sent[2], HasSubstr("\r\nContent-Type: application/json\r\n"));
    EXPECT_THAT(sent[2], testing::EndsWith("\r\n\r\n{\"a\":1}"));
    EXPECT_THAT(sent[3], StartsWith("DELETE /it HTTP/1.1\r\n"));
    EXPECT_THAT(sent[4], HasSubstr("\r\nContent-Type: application/x-www-form-urlencoded\r\n"));
    EXPECT_THAT(sent[4], testing::EndsWith("\r\n\r\nbody=%C3%A8%26%3D&b="));
    EXPECT_THAT(sent[5], HasSubstr("\r\nContent-Type: multipart/form-data; boundary="));
    const size_t user = sent[5].find("name=\"username\"\r\n\r\nanna\r\n");
    EXPECT_LT(user, sent[5].find("name=\"password\"\r\n\r\na\r\n--b\r\n"));
    for (const std::string& request : sent) EXPECT_THAT(request, testing::Not(HasSubstr("Expect:")));
}

TEST(CurlHttpClient, StreamsAFileAndTellsItsProgress) {
    std::string bytes(3'000'000, 'x');
    bytes[1'000'000] = '\0';
    const auto path = std::filesystem::temp_directory_path() / ("stream" + std::to_string(getpid()));
    std::ofstream(path, std::ios::binary) << bytes;
    RawServer server([](const std::string&) { return Text("200 OK", std::string(1000, 'y')); });
    CurlHttpClient client;
    bool answered = false;
    std::shared_ptr<HttpCall> call;
    call = client.Send({.method = "PUT", .address = server.address + "/file", .body = HttpFile{path, "image/png"}},
                       [&](const HttpReply& reply) {
                           answered = reply.Succeeded();
                           EXPECT_FALSE(call->IsRunning());
                       });
    EXPECT_TRUE(call->IsRunning());
    PollUntil(client, [&] { return answered; });
    EXPECT_EQ(call->UploadProgress(), 1);
    EXPECT_EQ(call->DownloadProgress(), 1);
    const std::string sent = server.Requests().at(0);
    EXPECT_THAT(sent.substr(0, 500), HasSubstr("\r\nContent-Type: image/png\r\n"));
    EXPECT_TRUE(sent.ends_with("\r\n\r\n" + bytes));
    std::filesystem::remove(path);
}

TEST(CurlHttpClient, AnswersEachOfManyOnceAndNeverAnAbortedOne) {
    RawServer server([](const std::string& request) {
        return request.starts_with("GET /stall") ? "stall"
                                                 : Text("200 OK", request.substr(5, request.find(' ', 5) - 5));
    });
    CurlHttpClient client;
    std::map<std::string, int> answers;
    int followUps = 0;
    std::shared_ptr<HttpCall> victim = client.Send({.address = server.address + "/stall"}, [&](const HttpReply&) {
        ADD_FAILURE() << "an aborted request was answered";
    });
    for (int i = 0; i < 40; ++i) {
        client.Send({.address = server.address + "/" + std::to_string(i)}, [&](const HttpReply& reply) {
            ++answers[reply.body];
            victim->Abort();
            client.Send({.address = server.address + "/more"}, [&](const HttpReply&) { ++followUps; });
        });
    }
    EXPECT_EQ(client.ActiveCalls(), 41);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(answers.empty()) << "only Poll may answer";
    PollUntil(client, [&] { return client.ActiveCalls() == 0; });
    EXPECT_EQ(answers.size(), 40u);
    EXPECT_EQ(followUps, 40);
    for (const auto& [body, count] : answers) EXPECT_EQ(count, 1) << body;
}

TEST(CurlHttpClient, FailsEverythingWhileOffline) {
    RawServer server(
        [](const std::string& request) { return request.starts_with("GET /stall") ? "stall" : Text("200 OK", ""); });
    CurlHttpClient client;
    std::vector<HttpOutcome> outcomes;
    auto note = [&](const HttpReply& reply) { outcomes.push_back(reply.outcome); };
    client.Send({.address = server.address + "/stall"}, note);
    client.SetOnline(false);
    client.Send({.address = server.address + "/ok"}, note);
    EXPECT_TRUE(outcomes.empty());
    client.Poll();
    EXPECT_THAT(outcomes, ElementsAre(HttpOutcome::ConnectionError, HttpOutcome::ConnectionError));
    client.SetOnline(true);
    EXPECT_TRUE(Ask(client, {.address = server.address + "/ok"}).Succeeded());
}

TEST(CurlHttpClient, GivesTheOtherAnswersAfterOneThrew) {
    RawServer server([](const std::string&) { return Text("200 OK", ""); });
    CurlHttpClient client;
    client.SetOnline(false);
    int answers = 0;
    client.Send({.address = server.address}, [](const HttpReply&) { throw std::runtime_error("handler"); });
    client.Send({.address = server.address}, [&](const HttpReply&) { ++answers; });
    EXPECT_THROW(client.Poll(), std::runtime_error);
    client.Poll();
    EXPECT_EQ(answers, 1);
}

}  // namespace
}  // namespace engine
