#pragma once
#include <vector>

namespace ostrel {

// A screen with edits that are not stored yet derives from this, and is then looked after when the user signs out or
// closes the window. It is asked also while it is closed, or not built.
class IOpenWork {
public:
    // Within the call: the program may end right after it.
    virtual void StoreAndClose() = 0;
    // Whether it holds something that StoreAndClose() cannot keep; the question before closing then says so.
    virtual bool WouldLoseWork() { return false; }

    static void StoreAndCloseAll();  // the newest first
    static bool WouldAnyLoseWork();

    IOpenWork(const IOpenWork&) = delete;
    IOpenWork& operator=(const IOpenWork&) = delete;

protected:
    IOpenWork() { s_all.push_back(this); }
    virtual ~IOpenWork() { std::erase(s_all, this); }

private:
    bool IsLiving();
    static inline std::vector<IOpenWork*> s_all;
};

}  // namespace ostrel
