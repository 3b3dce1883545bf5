#pragma once
#include <memory>
#include <string>

namespace ostrel::server {

class BackEnd;

/// Serves a back end on 127.0.0.1, and nowhere else.
class SocketServer {
public:
    /// Port 0 takes a free one. Throws when the port is taken.
    SocketServer(BackEnd& backEnd, int port);
    ~SocketServer();

    const std::string& Address() const;

private:
    class Server;
    std::unique_ptr<Server> m_server;
};

}  // namespace ostrel::server
