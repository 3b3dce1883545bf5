#include "demo/server/back_end.h"

#include <mutex>

#include "demo/server/accounts.h"
#include "demo/server/analytics.h"
#include "demo/server/clubs.h"
#include "demo/server/codes.h"
#include "demo/server/content.h"
#include "demo/server/faults.h"
#include "demo/server/logos/conversion.h"
#include "demo/server/logos/logo_library.h"
#include "demo/server/pages.h"
#include "demo/server/pdf/documents.h"
#include "demo/server/prices.h"
#include "demo/server/seed.h"
#include "demo/server/sync/replies.h"
#include "demo/server/sync/sync_service.h"
#include "engine/core/log.h"
#include "engine/core/text/dates.h"

namespace ostrel::server {

class BackEnd::Services {
public:
    explicit Services(BackEndOptions options)
        : m_options(std::move(options)),
          m_state(m_options.state),
          m_content(m_options.content, m_options.address),
          m_accounts(m_state, m_options.address),
          m_clubs(m_state, m_accounts, m_options.content + "/seed/publications.json"),
          m_prices(m_accounts),
          m_codes(m_state, m_accounts, m_options.content + "/seed/bookings.json"),
          m_logos(m_accounts),
          m_sync(m_state, m_accounts,
                 {m_options.now, [this](std::string_view shop) { return m_content.IsStore(shop); },
                  [this] { return m_content.MinimumVersion(); }, m_options.refusesStaleCommits}) {
        m_content.AddRoutes(m_parallel);
        m_accounts.AddRoutes(m_router);
        m_clubs.AddRoutes(m_router);
        m_prices.AddRoutes(m_router);
        m_codes.AddRoutes(m_router);
        m_logos.AddRoutes(m_router);
        AddConversion(m_parallel);
        AddDocuments(m_parallel, {[this] { return Today(); },
                                  [this](const Call& call, const std::string& saveId, const std::string& name) {
                                      std::lock_guard lock(m_mutex);
                                      return m_sync.FileFor(m_accounts.Identify(call), saveId, name);
                                  }});
        m_sync.AddRoutes(m_router);
        m_analytics.AddRoutes(m_router);
        AddPages(m_router);
        m_router.On("GET", "utils/GetDate", [this](const Call&) { return Bytes(Today(), "text/plain"); });
        AddControl();
        AddSeeds();
        m_prices.productsOfClub = std::bind_front(&Clubs::ProductsOf, &m_clubs);
        m_clubs.isStored = [this](std::string_view kit) { return m_sync.Saves().Find(kit) != nullptr; };
        m_clubs.isReachable = [this](const std::string& address) {
            const bool isOurs = address.starts_with(m_options.address + '/');
            return isOurs && m_router.Answer(Call(HttpRequest{.address = address})).Succeeded();
        };
    }

    HttpReply Answer(HttpRequest request, std::chrono::milliseconds* delay) {
        const bool isHead = request.method == "HEAD";
        Call call(std::move(request));
        const auto path = call.path;
        const auto answer = [&] { return Protected(std::move(call)); };
        HttpReply reply = !path.empty() && path[0] == "control" ? answer() : m_faults.Answer(path, answer, delay);
        if (isHead) {
            reply.headers.emplace_back("Content-Length", std::to_string(reply.body.size()));
            reply.body.clear();
        }
        return reply;
    }

    void SetAddress(std::string address) {
        std::lock_guard lock(m_mutex);
        m_options.address = std::move(address);
    }

private:
    std::string Today() const { return engine::FormatDate(engine::ToInstant(m_options.now()), "yyyy-MM-dd"); }

    HttpReply Protected(Call call) {
        try {
            if (m_parallel.Knows(call)) return m_parallel.Answer(std::move(call));
            std::lock_guard lock(m_mutex);
            return m_router.Answer(std::move(call));
        } catch (const std::exception& error) {
            engine::LogError(error.what());
            return Refused(500);
        }
    }

    void AddSeeds() { m_sync.AddSeeds(m_options.content + "/seed"); }

    void AddControl() {
        m_router.On("POST", "control/reset", [this](const Call&) {
            m_state.Clear();
            m_faults.Clear();
            m_accounts.Reset();
            m_clubs.Reset();
            m_codes.Reset();
            m_sync.Reset();
            m_analytics.Reset();
            AddSeeds();
            return Json("{}");
        });
        m_router.On("POST", "control/fault",
                    [this](const Call& call) { return m_faults.Add(call.body) ? Json("{}") : Refused(400); });
        m_router.On("POST", "control/edit", [this](const Call& call) {
            const auto wanted = engine::json::Read<SyncService::Change>(call.body);
            return wanted && m_sync.Edit(*wanted) ? Json("{}") : Refused(400);
        });
        m_router.On("GET", "control/state", [this](const Call&) { return Json(Overview()); });
    }

    std::string Overview() const {
        const auto list = [](const char* name, const auto& entries, const auto& text) {
            std::string out;
            for (const auto& entry : entries) out += (out.empty() ? "" : ",") + text(entry);
            return '"' + std::string(name) + "\":[" + out + ']';
        };
        const auto write = [](const auto& record) { return engine::json::Write(record); };
        return '{' + list("saves", m_sync.Saves().All(), [](const auto& save) { return FullFileInfo(save.second); }) +
               ',' + list("clubs", m_clubs.All(), write) + ',' + list("publications", m_clubs.Publications(), write) +
               ',' + "\"codes\":" + m_codes.Bookings() + ',' +
               list("events", m_analytics.Events(), [](const std::string& event) { return event; }) + '}';
    }

    std::mutex m_mutex;
    BackEndOptions m_options;
    State m_state;
    Router m_router;
    Router m_parallel;  // these keep nothing, and some take long: they run beside each other
    Faults m_faults;
    Content m_content;
    Accounts m_accounts;
    Clubs m_clubs;
    Prices m_prices;
    Codes m_codes;
    LogoLibrary m_logos;
    SyncService m_sync;
    Analytics m_analytics;
};

BackEnd::BackEnd(BackEndOptions options) : m_services(std::make_unique<Services>(std::move(options))) {}
BackEnd::~BackEnd() = default;

engine::HttpReply BackEnd::Answer(engine::HttpRequest request, std::chrono::milliseconds* delay) {
    return m_services->Answer(std::move(request), delay);
}

void BackEnd::SetAddress(std::string address) {
    m_services->SetAddress(std::move(address));
}

}  // namespace ostrel::server
