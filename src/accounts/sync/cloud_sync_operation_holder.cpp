#include "accounts/sync/cloud_sync_operation_holder.h"

#include <algorithm>

#include "engine/core/log.h"

namespace ostrel {
namespace {

template <class Map>
CloudSyncOperationHolder::Operation Find(const Map& operations, const std::string& saveID) {
    const auto found = operations.find(saveID);
    return found == operations.end() ? nullptr : found->second;
}

}  // namespace

void CloudSyncOperationHolder::AddToPerform(const Operation& operation, bool highPriority) {
    if (const Operation waiting = GetCloudSyncOperationToPerformBySaveID(operation->saveID)) {
        RemoveFromToPerform(waiting);
        if (waiting->operation == operation->operation) {
            operation->isForced |= waiting->isForced;
            operation->isNewRevisionFirstSync |= waiting->isNewRevisionFirstSync;
        }
        operation->Replace(waiting);
    }
    const long place = highPriority ? m_first-- : m_next++;
    m_waiting[place] = operation;
    m_places[operation->saveID] = place;
}

bool CloudSyncOperationHolder::RemoveFromToPerform(const Operation& operation) {
    const auto place = m_places.find(operation->saveID);
    if (place == m_places.end() || m_waiting[place->second] != operation) return false;
    m_waiting.erase(place->second);
    m_places.erase(place);
    return true;
}

bool CloudSyncOperationHolder::AddToBeingPerformed(const Operation& operation) {
    if (m_running.emplace(operation->saveID, operation).second) return true;
    engine::Log("<color=red> OperationsBeingPerformed already contains op on save " + operation->saveID + "</color>");
    return false;
}

bool CloudSyncOperationHolder::RemoveFromBeingPerformed(const Operation& operation) {
    const auto running = m_running.find(operation->saveID);
    if (running == m_running.end() || running->second != operation) return false;
    m_running.erase(running);
    return true;
}

bool CloudSyncOperationHolder::IsFree(const CloudSyncOperation& operation) const {
    return !m_running.contains(operation.saveID) && (operation.isForced || !m_running.contains(operation.teamID));
}

CloudSyncOperationHolder::Operation CloudSyncOperationHolder::GetCloudSyncOperationToPerformBySaveID(
    const std::string& saveID) const {
    const auto place = m_places.find(saveID);
    return place == m_places.end() ? nullptr : m_waiting.at(place->second);
}

CloudSyncOperationHolder::Operation CloudSyncOperationHolder::GetCloudSyncOperationBeingPerformedBySaveID(
    const std::string& saveID) const {
    return Find(m_running, saveID);
}

bool CloudSyncOperationHolder::ContainsOperationOnSave(const std::string& saveID) const {
    return m_places.contains(saveID) || m_running.contains(saveID);
}

bool CloudSyncOperationHolder::ContainsOperationOnSaveInTeam(const std::string& teamID) const {
    const auto isInTeam = [&](const auto& entry) { return entry.second->teamID == teamID; };
    return std::ranges::any_of(m_running, isInTeam) || std::ranges::any_of(m_waiting, isInTeam);
}

bool CloudSyncOperationHolder::ContainsOperationInside(const std::string& teamID) const {
    const auto isInside = [&](const auto& entry) {
        return entry.second->teamID == teamID && entry.second->saveID != teamID;
    };
    return std::ranges::any_of(m_running, isInside) || std::ranges::any_of(m_waiting, isInside);
}

CloudSyncOperationHolder::Operation CloudSyncOperationHolder::GetOperationOnSave(const std::string& saveID) const {
    if (Operation waiting = GetCloudSyncOperationToPerformBySaveID(saveID)) return waiting;
    if (Operation running = Find(m_running, saveID)) return running;
    return Find(m_failed, saveID);
}

// --- failures

void CloudSyncOperationHolder::AddToFailed(const Operation& operation, int mostFailures) {
    int& failures = m_failures[operation->saveID];
    if (failures > mostFailures && m_failed.contains(operation->saveID)) return;
    ++failures;
    m_failed[operation->saveID] = operation;
}

bool CloudSyncOperationHolder::RemoveFromFailed(const std::string& saveID) {
    m_failures.erase(saveID);
    return m_failed.erase(saveID) > 0;
}

int CloudSyncOperationHolder::GetFailedCounter(const std::string& saveID) const {
    const auto failures = m_failures.find(saveID);
    return failures == m_failures.end() ? 0 : failures->second;
}

void CloudSyncOperationHolder::AllowOneMoreTry(int mostFailures) {
    for (auto& [saveID, failures] : m_failures) failures = std::min(failures, mostFailures);
}

std::vector<CloudSyncOperationHolder::Operation> CloudSyncOperationHolder::GetMaxFailedCounterReachedOperations()
    const {
    std::vector<Operation> operations;
    for (const auto& [saveID, operation] : m_failed) operations.push_back(operation);
    return operations;
}

std::vector<CloudSyncOperationHolder::Operation> CloudSyncOperationHolder::TakeAll() {
    std::vector<Operation> operations;
    for (const auto& [place, operation] : m_waiting) operations.push_back(operation);
    for (const auto& [saveID, operation] : m_running) operations.push_back(operation);
    m_waiting.clear();
    m_places.clear();
    m_running.clear();
    m_failed.clear();
    m_failures.clear();
    return operations;
}

}  // namespace ostrel
