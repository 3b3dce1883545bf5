#include "demo/server/faults.h"

#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

constexpr size_t largestRemembered = 100'000;  // the content pack need not lie in memory

}  // namespace

bool Faults::Add(std::string_view json) {
    auto fault = engine::json::Read<Fault>(json);
    if (!fault || fault->path.empty()) return false;
    m_faults.push_back(std::move(*fault));
    return true;
}

void Faults::Clear() {
    m_faults.clear();
    m_lastAnswers.clear();
}

HttpReply Faults::Answer(const std::vector<std::string>& path, const Service& service,
                         std::chrono::milliseconds* delay) {
    const std::string place = '/' + engine::Join(path, "/");
    const auto answer = [&] {
        HttpReply reply = service();
        if (reply.body.size() <= largestRemembered) m_lastAnswers[place] = reply;
        return reply;
    };
    const auto found = std::find_if(m_faults.begin(), m_faults.end(),
                                    [&](const Fault& fault) { return place.starts_with(fault.path); });
    if (found == m_faults.end()) return answer();
    const Fault fault = *found;
    if (--found->times <= 0) m_faults.erase(found);

    if (delay) *delay = std::chrono::milliseconds(fault.delayMs);
    if (fault.drop) return HttpReply::Failure("dropped");
    if (fault.repeat && m_lastAnswers.contains(place)) return m_lastAnswers[place];
    if (fault.status > 0) return HttpReply::Answer(fault.status, fault.body);
    HttpReply reply = answer();
    if (!fault.lose && !fault.cut) return reply;
    HttpReply broken = HttpReply::Failure("cut off");
    if (fault.cut) broken.body = reply.body.substr(0, reply.body.size() / 2);
    return broken;
}

}  // namespace ostrel::server
