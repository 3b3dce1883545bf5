#pragma once
#include <string>
#include <vector>

#include "accounts/users/services.h"

namespace ostrel {

// For tests: a synchronisation that notes what it is asked for.
struct FakeUserSync : IUserSync {
    std::vector<FailedOperation> failed;
    std::vector<std::string> calls;
    bool isBusy = false;
    void SetHostEndpoint(const std::string&) override {}
    void OnUserLogout() override {}
    void SyncUserSavedata() override { calls.push_back("pass"); }
    bool IsBusy() override { return isBusy; }
    std::vector<FailedOperation> GetFailedOperations() override { return failed; }
    int CountFailures() override { return int(failed.size()); }
    void ResetFailures() override { calls.push_back("reset"); }
    void ResolveFailures() override { calls.push_back("resolve"); }
    void SetRetrieveTOCEnabled(bool enabled) override { calls.push_back(enabled ? "on" : "off"); }
};

}  // namespace ostrel
