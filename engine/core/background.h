#pragma once
#include <functional>
#include <memory>
#include <type_traits>

namespace engine {

class Routine;

// Work beside the frames: decoding pictures, writing large files. Each piece runs on a thread of its own choosing and
// must touch nothing that others use; what follows it is done on the main thread, in the order in which work ends.
// Work that throws is logged, and answers with an empty result.
//
//     background.Run([bytes] { return Decode(bytes); }, [this](Picture picture) { Show(std::move(picture)); });
class Background {
public:
    explicit Background(unsigned threads = 3);
    ~Background();  // waits for what is running; what has not begun, and what follows, is dropped
    Background(const Background&) = delete;

    template <class Work, class Then>
    void Run(Work work, Then then) {
        using Result = std::invoke_result_t<Work&>;
        auto result = std::make_shared<Result>();
        Add([result, work = std::move(work)]() mutable { *result = work(); },
            [result, then = std::move(then)]() mutable { then(std::move(*result)); });
    }
    // For the frame of its owner: while (HasFinished()) DeliverNext();
    bool HasFinished() const;
    void DeliverNext();
    Routine Finish();                          // delivers, a frame at a time, until nothing is left
    int Running() const { return m_running; }  // not delivered yet
    void DropWaiting();                        // what has not begun; nothing follows it
    // For those who step time by hand, and so would outrun any thread.
    static bool IsAnyAtWork();

private:
    struct Shared;
    void Add(std::function<void()> work, std::function<void()> then);
    std::unique_ptr<Shared> m_shared;
    unsigned m_threads;
    int m_running = 0;
};

}  // namespace engine
