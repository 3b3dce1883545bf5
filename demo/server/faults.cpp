#include "demo/server/faults.h"

#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

constexpr size_t largestRemembered = 100'000;  // the content pack need not lie in memory

}  // namespace

bool Faults::Add(std::string_view json) {
    auto fault = engine::json::Read<Fault>(json);
    if (!fault || fault->path.empty()) return false;
    std::lock_guard lock(m_mutex);
    m_faults.push_back(std::move(*fault));
    return true;
}

void Faults::Clear() {
    std::lock_guard lock(m_mutex);
    m_faults.clear();
    m_lastAnswers.clear();
}

std::optional<Fault> Faults::Take(const std::string& place) {
    std::lock_guard lock(m_mutex);
    const auto found = std::find_if(m_faults.begin(), m_faults.end(),
                                    [&](const Fault& fault) { return place.starts_with(fault.path); });
    if (found == m_faults.end()) return std::nullopt;
    Fault fault = *found;
    if (--found->times <= 0) m_faults.erase(found);
    return fault;
}

std::optional<HttpReply> Faults::LastAnswer(const std::string& place) {
    std::lock_guard lock(m_mutex);
    const auto found = m_lastAnswers.find(place);
    return found == m_lastAnswers.end() ? std::nullopt : std::optional(found->second);
}

HttpReply Faults::Answer(const std::vector<std::string>& path, const Service& service,
                         std::chrono::milliseconds* delay) {
    const std::string place = '/' + engine::Join(path, "/");
    const Fault fault = Take(place).value_or(Fault{});
    if (delay) *delay = std::chrono::milliseconds(fault.delayMs);
    if (fault.drop) return HttpReply::Failure("dropped");
    if (fault.status > 0) return HttpReply::Answer(fault.status, fault.body);
    if (fault.repeat)
        if (auto last = LastAnswer(place)) return std::move(*last);

    HttpReply reply = service();
    if (reply.body.size() <= largestRemembered) {
        std::lock_guard lock(m_mutex);
        m_lastAnswers[place] = reply;
    }
    if (!fault.lose && !fault.cut) return reply;
    HttpReply broken = HttpReply::Failure("cut off");
    if (fault.cut) broken.body = reply.body.substr(0, reply.body.size() / 2);
    return broken;
}

}  // namespace ostrel::server
