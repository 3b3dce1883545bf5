#include "engine/core/files/digest.h"

#include <openssl/evp.h>

#include "engine/core/files/files.h"

namespace engine {
namespace {

std::string Hex(std::string_view bytes, const char* digits) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string Digest(std::string_view bytes, const EVP_MD* kind, const char* digits) {
    if (bytes.empty()) return "";
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), result, &length, kind, nullptr) != 1) return "";
    return Hex({reinterpret_cast<char*>(result), length}, digits);
}

constexpr const char* upperDigits = "0123456789ABCDEF";
constexpr const char* lowerDigits = "0123456789abcdef";

}  // namespace

std::string Md5Upper(std::string_view bytes) {
    return Digest(bytes, EVP_md5(), upperDigits);
}
std::string Md5UpperOfFile(const std::string& path) {
    return Md5Upper(ReadFileOrEmpty(path));
}
std::string Sha256Lower(std::string_view bytes) {
    return Digest(bytes, EVP_sha256(), lowerDigits);
}
std::string Sha256LowerOfFile(const std::string& path) {
    return Sha256Lower(ReadFileOrEmpty(path));
}

std::string NewGuid(Random& random) {
    std::string bytes;
    for (uint64_t bits : {random.Bits(), random.Bits()})
        for (int i = 0; i < 8; ++i) bytes += static_cast<char>(bits >> (8 * i));
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);  // version 4
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);  // the usual variant
    std::string text = Hex(bytes, lowerDigits);
    for (size_t at : {20, 16, 12, 8}) text.insert(static_cast<size_t>(at), 1, '-');
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text(4 * ((bytes.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    static_cast<int>(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string packed;
    packed.reserve(text.size());
    for (char c : text)
        if (c != ' ' && c != '\n' && c != '\r' && c != '\t') packed += c;
    size_t padding = packed.ends_with("==") ? 2 : packed.ends_with('=') ? 1 : 0;
    if (packed.size() % 4 != 0) return std::nullopt;
    if (packed.empty()) return "";
    // The library would take padding anywhere.
    if (packed.find('=') < packed.size() - padding) return std::nullopt;
    std::string bytes(packed.size() / 4 * 3, '\0');
    int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(packed.data()), static_cast<int>(packed.size()));
    if (length < 0) return std::nullopt;
    bytes.resize(static_cast<size_t>(length) - padding);
    return bytes;
}

}  // namespace engine
