#include "engine/core/background.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/routine.h"

namespace engine {

namespace {
std::atomic<int> unfinishedTasks = 0;
}

struct Background::Shared {
    struct Task {
        std::function<void()> work, then;
    };
    std::mutex lock;
    std::condition_variable wake;
    std::deque<Task> waiting, done;
    bool isEnding = false;
    std::vector<std::thread> threads;

    void Serve() {
        std::unique_lock held(lock);
        while (true) {
            wake.wait(held, [this] { return isEnding || !waiting.empty(); });
            if (isEnding) return;
            Task task = std::move(waiting.front());
            waiting.pop_front();
            held.unlock();
            try {
                task.work();
            } catch (...) {
                LogException(std::current_exception());
            }
            task.work = {};
            held.lock();
            done.push_back(std::move(task));
            --unfinishedTasks;
        }
    }
};

Background::Background(unsigned threads) : m_shared(std::make_unique<Shared>()), m_threads(threads) {}

Background::~Background() {
    {
        std::lock_guard held(m_shared->lock);
        m_shared->isEnding = true;
    }
    m_shared->wake.notify_all();
    for (std::thread& thread : m_shared->threads) thread.join();
    DropWaiting();
}

void Background::DropWaiting() {
    std::deque<Shared::Task> dropped;
    {
        std::lock_guard held(m_shared->lock);
        dropped.swap(m_shared->waiting);
    }
    const int count = static_cast<int>(dropped.size());
    m_running -= count;
    unfinishedTasks -= count;
}

bool Background::IsAnyAtWork() {
    return unfinishedTasks > 0;
}

void Background::Add(std::function<void()> work, std::function<void()> then) {
    ++m_running;
    ++unfinishedTasks;
    {
        std::lock_guard held(m_shared->lock);
        m_shared->waiting.push_back({std::move(work), std::move(then)});
    }
    if (m_shared->threads.size() < m_threads)
        m_shared->threads.emplace_back([shared = m_shared.get()] { shared->Serve(); });
    m_shared->wake.notify_one();
}

bool Background::HasFinished() const {
    if (m_running == 0) return false;
    std::lock_guard held(m_shared->lock);
    return !m_shared->done.empty();
}

void Background::DeliverNext() {
    Shared::Task task;
    {
        std::lock_guard held(m_shared->lock);
        task = std::move(m_shared->done.front());
        m_shared->done.pop_front();
    }
    --m_running;
    task.then();
}

Routine Background::Finish() {
    while (m_running > 0) {
        co_await NextFrame();
        while (HasFinished()) DeliverNext();
    }
}

}  // namespace engine
