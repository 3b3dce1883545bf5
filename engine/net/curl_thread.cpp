#include "engine/net/curl_thread.h"

#include <csignal>

namespace engine {

CurlThread::CurlThread() {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    m_multi = ready == CURLE_OK ? curl_multi_init() : nullptr;
    if (!m_multi) throw std::runtime_error("the network library does not start");
    curl_multi_setopt(m_multi, CURLMOPT_MAXCONNECTS, 8L);  // kept open for the next request
    m_thread = std::thread([this] { Run(); });
}

CurlThread::~CurlThread() {
    {
        std::lock_guard lock(m_mutex);
        m_quit = true;
    }
    curl_multi_wakeup(m_multi);
    m_thread.join();
    for (auto& [number, transfer] : m_transfers) curl_multi_remove_handle(m_multi, transfer->Handle());
    m_transfers.clear();
    curl_multi_cleanup(m_multi);
}

void CurlThread::Start(Number number, std::unique_ptr<CurlTransfer> transfer) {
    {
        std::lock_guard lock(m_mutex);
        m_orders.push_back({number, std::move(transfer)});
    }
    curl_multi_wakeup(m_multi);
}

void CurlThread::Drop(Number number) {
    Start(number, nullptr);
}

CurlThread::Answers CurlThread::TakeAnswers() {
    std::lock_guard lock(m_mutex);
    return std::exchange(m_answers, {});
}

void CurlThread::WaitForAnswer(double seconds) {
    std::unique_lock lock(m_mutex);
    m_answered.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return !m_answers.empty(); });
}

void CurlThread::Run() {
    // Signals are the main thread's business; a connection that breaks while it is written to must not raise one.
    sigset_t all;
    sigfillset(&all);
    pthread_sigmask(SIG_BLOCK, &all, nullptr);

    for (;;) {
        std::vector<Order> orders;
        {
            std::lock_guard lock(m_mutex);
            if (m_quit) return;
            orders.swap(m_orders);
        }
        for (Order& order : orders) Follow(std::move(order));

        int running = 0;
        curl_multi_perform(m_multi, &running);
        CollectFinished();
        EndStalled();
        curl_multi_poll(m_multi, nullptr, 0, MillisecondsToStall(), nullptr);
    }
}

void CurlThread::Follow(Order order) {
    if (!order.transfer) {
        if (auto found = m_transfers.find(order.number); found != m_transfers.end()) {
            curl_multi_remove_handle(m_multi, found->second->Handle());
            m_transfers.erase(found);
        }
        return;
    }
    std::string problem = order.transfer->Prepare();
    if (problem.empty() && curl_multi_add_handle(m_multi, order.transfer->Handle()) != CURLM_OK)
        problem = "the request cannot be started";
    if (problem.empty())
        m_transfers[order.number] = std::move(order.transfer);
    else
        Answer(order.number, HttpReply::Failure(std::move(problem)));
}

void CurlThread::CollectFinished() {
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        const CURLcode result = message->data.result;
        auto found = std::find_if(m_transfers.begin(), m_transfers.end(), [message](const auto& entry) {
            return entry.second->Handle() == message->easy_handle;
        });
        if (found != m_transfers.end()) End(found->first, result);
    }
}

void CurlThread::EndStalled() {
    std::vector<Number> stalled;
    for (const auto& [number, transfer] : m_transfers)
        if (transfer->SecondsToStall() <= 0) stalled.push_back(number);
    for (Number number : stalled) End(number, CURLE_OPERATION_TIMEDOUT);
}

void CurlThread::End(Number number, CURLcode result) {
    auto transfer = std::move(m_transfers.extract(number).mapped());
    curl_multi_remove_handle(m_multi, transfer->Handle());
    Answer(number, transfer->Finish(result));
}

void CurlThread::Answer(Number number, HttpReply reply) {
    {
        std::lock_guard lock(m_mutex);
        m_answers.emplace_back(number, std::move(reply));
    }
    m_answered.notify_one();
}

int CurlThread::MillisecondsToStall() const {
    double seconds = 60;
    for (const auto& [number, transfer] : m_transfers) seconds = std::min(seconds, transfer->SecondsToStall());
    return static_cast<int>(std::max(0.0, seconds) * 1000) + 1;
}

}  // namespace engine
