#include "demo/content/work.h"

#include <atomic>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/core/files/digest.h"

namespace ostrel::content {

void InParallel(size_t count, int threads, const std::function<void(size_t)>& step) {
    std::atomic<size_t> next = 0;
    std::exception_ptr failure;
    std::mutex mutex;
    auto work = [&] {
        try {
            for (size_t i; (i = next++) < count;) step(i);
        } catch (...) {
            std::lock_guard lock(mutex);
            if (!failure) failure = std::current_exception();
            next = count;
        }
    };
    std::vector<std::thread> others;
    for (int i = 1; i < threads; ++i) others.emplace_back(work);
    work();
    for (std::thread& thread : others) thread.join();
    if (failure) std::rethrow_exception(failure);
}

std::string ReadText(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string text(std::istreambuf_iterator<char>(in), {});
    if (!in) throw std::runtime_error("cannot read " + file.string());
    return text;
}

void WriteText(const std::filesystem::path& file, std::string_view text) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(text.data(), std::streamsize(text.size()));
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

std::string Md5Lower(std::string_view bytes) {
    std::string digest = engine::Md5Upper(bytes);
    for (char& c : digest)
        if (c >= 'A' && c <= 'F') c += 'a' - 'A';
    return digest;
}

std::vector<std::string> Pieces(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t start = 0; !text.empty() && start <= text.size();) {
        size_t end = std::min(text.find(separator, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

}  // namespace ostrel::content
