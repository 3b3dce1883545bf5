#pragma once
#include "demo/server/router.h"

namespace ostrel::server {

/// Hands out the content pack and the news. Nothing outside their folder can be read.
class Content {
public:
    Content(std::string folder, const std::string& address) : m_folder(std::move(folder)), m_address(address) {}

    void AddRoutes(Router& router);
    /// The shops of the store list, also those without an account.
    bool IsStore(std::string_view shop) const;
    /// Of the application, as the configuration asks for it.
    std::string MinimumVersion() const;

private:
    HttpReply Package(const Call& call) const;
    HttpReply News(const Call& call) const;
    std::optional<std::string> Find(std::vector<std::string> names) const;

    std::string m_folder;
    const std::string& m_address;
};

}  // namespace ostrel::server
