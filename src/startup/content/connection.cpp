#include "startup/content/connection.h"

namespace ostrel {

namespace {
std::unique_ptr<Connection>& Stored() {
    static auto connection = std::make_unique<Connection>();
    return connection;
}
}  // namespace

Connection& Connection::Self() {
    return *Stored();
}

void Connection::Reset() {
    Stored() = std::make_unique<Connection>();
}

}  // namespace ostrel
