#pragma once
#include <algorithm>
#include <chrono>
#include <string>

// Prints a figure beside its limit.
void Report(const char* what, double milliseconds, double limit);
// Ends the program: something cannot be measured.
[[noreturn]] void GiveUp(const std::string& why);

template <class Work>
double BestOf(int tries, Work work) {
    double best = 1e9;
    while (tries--) {
        const auto start = std::chrono::steady_clock::now();
        work();
        best =
            std::min(best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    return best;
}

void MeasureSaves();
void MeasureDuplicates();
void MeasureSynchronisation();
void MeasureSideMenu();
void MeasureCustomFlow();
void MeasureLogoLibrary();
void MeasureInterface();
void MeasureConfigurator2D();
void MeasureKitBuilder();
void MeasureTables();
