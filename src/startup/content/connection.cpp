#include "startup/content/connection.h"

#include "engine/core/log.h"
#include "engine/platform/application.h"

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

bool Connection::HasNewerContent() const {
    return !ServedDatabaseVersion.empty() &&
           (ServedDatabaseVersion != CurrentDatabaseVersion || ServedCSVVersion != CurrentCSVVersion);
}

void Connection::SetNetworkMode(Enums::NetworkModeEnum mode) {
    if (m_networkMode != Enums::NetworkModeEnum::OFFLINE_VERSION_TOO_OLD) m_networkMode = mode;
}

void Connection::UpdateDatabaseVersion(const std::string& version) {
    engine::Application::Current().GetPreferences().SetText(DatabaseVersion_PPKey, version);
    CurrentDatabaseVersion = version;
}

void Connection::UpdateCSVVersion(const std::string& version) {
    engine::Application::Current().GetPreferences().SetText(CSVVersion_PPKey, version);
    CurrentCSVVersion = version;
    engine::Log("<color=yellow> CSV Version set to: </color>" + version);
}

}  // namespace ostrel
