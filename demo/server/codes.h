#pragma once
#include "demo/server/accounts.h"

namespace ostrel::server {

/// Personalisation codes: numbers of finished patches, each booked for one kit at a time.
class Codes {
public:
    Codes(const State& state, const Accounts& accounts);

    void AddRoutes(Router& router);
    void Reset();
    std::string Bookings() const;  // as JSON

private:
    struct Booking {
        std::string Code, HashVec, BrochureCode, TeamId;
        JSON_FIELDS(Code, HashVec, BrochureCode, TeamId)
    };
    struct Kept {
        std::vector<Booking> bookings;
        JSON_FIELDS(bookings)
    };

    const Booking* Find(std::string_view code) const;
    HttpReply Validate(const Call& call);
    HttpReply List(const Call& call) const;

    const State& m_state;
    const Accounts& m_accounts;
    Kept m_kept;
};

}  // namespace ostrel::server
