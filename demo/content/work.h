#pragma once
#include <filesystem>
#include <functional>
#include <string>

namespace ostrel::content {

// Runs `step` for 0 … count-1 on several threads; the first failure ends all of them and is thrown again.
void InParallel(size_t count, int threads, const std::function<void(size_t)>& step);

// Both throw with the file's name. Nothing here is written atomically: a pack counts only once all of it is there.
std::string ReadText(const std::filesystem::path& file);
void WriteText(const std::filesystem::path& file, std::string_view text);  // makes missing folders

std::string Md5Lower(std::string_view bytes);

// Texts between separators; none for an empty text.
std::vector<std::string> Pieces(std::string_view text, char separator);

}  // namespace ostrel::content
