#pragma once
#include "demo/server/accounts.h"
#include "demo/server/logos/seed_logos.h"

namespace ostrel::server {

/// The approved logos of the shops and clubs, with their vector files.
class LogoLibrary {
public:
    explicit LogoLibrary(const Accounts& accounts) : m_accounts(accounts) {}

    void AddRoutes(Router& router);

private:
    struct Preview {
        std::string png;
        std::string encoded;  // the record that holds it together with its colours
    };

    using Handler = HttpReply (LogoLibrary::*)(const SeedLogo& logo);
    void OnLogo(Router& router, const char* pattern, Handler handler);
    HttpReply List(const Call& call) const;
    HttpReply ByHash(const Call& call) const;
    HttpReply Check(const Call& call) const;
    HttpReply Record(const SeedLogo& logo);
    HttpReply Vector(const SeedLogo& logo);
    HttpReply PreviewPicture(const SeedLogo& logo);
    HttpReply EncodedPreview(const SeedLogo& logo);
    const Preview& PreviewOf(const SeedLogo& logo);

    const Accounts& m_accounts;
    std::map<int, Preview> m_previews;  // drawn when first asked for
};

}  // namespace ostrel::server
