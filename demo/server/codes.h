#pragma once
#include "demo/server/accounts.h"

namespace ostrel::server {

struct Booking {
    std::string Code, HashVec, BrochureCode, TeamId;
    JSON_FIELDS(Code, HashVec, BrochureCode, TeamId)
};
struct BookingList {
    std::vector<Booking> bookings;
    JSON_FIELDS(bookings)
};

/// Personalisation codes: numbers of finished patches, each booked for one kit at a time.
class Codes {
public:
    /// The seed file lists what is booked from the beginning; it may be missing.
    Codes(const State& state, const Accounts& accounts, std::string seedFile);

    void AddRoutes(Router& router);
    void Reset();
    std::string Bookings() const;  // as JSON

private:
    const Booking* Find(std::string_view code) const;
    HttpReply Validate(const Call& call);
    HttpReply List(const Call& call) const;

    const State& m_state;
    const Accounts& m_accounts;
    std::string m_seedFile;
    BookingList m_kept;
};

}  // namespace ostrel::server
