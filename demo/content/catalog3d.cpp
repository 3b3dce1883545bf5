#include "demo/content/catalog3d.h"

#include <stdexcept>

#include "demo/content/work.h"
#include "engine/core/files/digest.h"

namespace ostrel::content {
namespace {

Catalog3D Sealed(const std::string& products) {
    std::string hash = engine::Md5Upper(R"({"catalogHash":"","customProducts":)" + products + "}");
    return {hash, R"({"catalogHash":")" + hash + R"(","customProducts":)" + products + "}"};
}

// A part of the catalog's text: descriptions are written without white space, and no text in them holds a brace.
struct Span {
    size_t begin, end;
};

size_t Find(const std::string& text, const std::string& wanted, size_t from = 0) {
    size_t found = text.find(wanted, from);
    if (found == std::string::npos) throw std::runtime_error("earlier catalog: there is no " + wanted);
    return found;
}

// The object that begins with `start`, from `from` on.
Span ObjectAt(const std::string& text, const std::string& start, size_t from) {
    size_t begin = Find(text, start, from), end = begin;
    int depth = 0;
    do {
        depth += text[end] == '{' ? 1 : text[end] == '}' ? -1 : 0;
        ++end;
    } while (depth > 0 && end < text.size());
    return {begin, end};
}

}  // namespace

Catalog3D JoinCatalog(const Table& products, const std::filesystem::path& descriptions) {
    std::string entries;
    for (size_t row = 0; row < products.Rows(); ++row) {
        std::filesystem::path file = descriptions / (products.At(row, "ProductID") + ".json");
        if (!std::filesystem::exists(file)) continue;  // TEMPORARY
        std::string description = ReadText(file);
        entries += (row ? "," : "") + std::string(R"({"metadata":)") + description + R"(,"status":)" +
                   (products.At(row, "Status") == "Online" ? "0}" : "1}");
    }
    return Sealed("[" + entries + "]");
}

Catalog3D EarlierCatalog(const Catalog3D& current) {
    if (current.text.find("SH101") == std::string::npos) return current;  // TEMPORARY
    std::string text = current.text.substr(Find(current.text, R"("customProducts":)") + 17);
    text.pop_back();

    size_t aurora = Find(text, R"("productID":"SH101")");
    text.replace(ObjectAt(text, R"({"Name":"Collar")", aurora).begin, 16, R"({"Name":"Neck")");
    Span piping = ObjectAt(text, R"({"Name":"Piping")", aurora);
    text.erase(piping.begin, piping.end + 1 - piping.begin);
    Span stripe = ObjectAt(text, R"({"ID":"STRIPE")", aurora);
    std::string split = text.substr(stripe.begin, stripe.end - stripe.begin);
    split.replace(7, 6, "SPLIT");
    text.insert(stripe.end, "," + split);
    size_t fonts = Find(text, R"("AvailableFonts":[)", Find(text, R"({"Name":"BackName")", aurora));
    text.insert(text.find(']', fonts), ",5");

    size_t retired = Find(text, R"("status":1)", Find(text, R"("productID":"SH199")"));
    text.replace(retired, 10, R"("status":0)");
    return Sealed(text);
}

}  // namespace ostrel::content
