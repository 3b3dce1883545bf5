#include "demo/content/wardrobe/list.h"

#include <charconv>
#include <set>
#include <sstream>
#include <stdexcept>

#include "demo/content/wardrobe/designs.h"
#include "demo/content/wardrobe/field.h"
#include "demo/content/wardrobe/shapes.h"

namespace ostrel::wardrobe {
namespace {

struct Entry {  // what a line says
    Garment garment;
    std::string view = "both";
    int size = 1024;
    Piece place;
    bool placed = false;
};

class Reader {
public:
    std::vector<Order> Read(const std::string& name, const std::string& text) {
        std::istringstream in(text);
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            ++number;
            try {
                ReadLine(Words(line));
            } catch (const std::exception& error) {
                throw std::runtime_error(name + ", line " + std::to_string(number) + ": " + error.what());
            }
        }
        return std::move(orders);
    }

private:
    std::map<std::string, Colour> colours;
    std::map<std::string, Entry> styles;
    std::set<std::string> files;
    std::vector<Order> orders;

    // Words are separated by spaces; quotation marks keep spaces in a word; # starts a comment.
    static std::vector<std::string> Words(const std::string& line) {
        std::vector<std::string> words;
        bool open = false, quoted = false;
        for (char c : line) {
            if (c == '"') {
                quoted = !quoted;
                continue;
            }
            if (!quoted && !open && c == '#') break;
            if (!quoted && (c == ' ' || c == '\t' || c == '\r')) {
                open = false;
                continue;
            }
            if (!open) words.emplace_back();
            open = true;
            words.back() += c;
        }
        if (quoted) throw std::runtime_error("a quotation mark is missing");
        return words;
    }

    static float Number(const std::string& text) {
        float value = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) throw std::runtime_error("not a number: " + text);
        return value;
    }

    Colour ColourOf(const std::string& text) const {
        if (auto found = colours.find(text); found != colours.end()) return found->second;
        unsigned value = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
        if (text.size() != 6 || error != std::errc() || end != text.data() + 6)
            throw std::runtime_error("unknown colour " + text);
        return {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
    }

    void Set(Entry& entry, const std::string& word) const {
        size_t equals = word.find('=');
        if (equals == std::string::npos) throw std::runtime_error("expected key=value: " + word);
        std::string key = word.substr(0, equals), value = word.substr(equals + 1);
        Garment& garment = entry.garment;
        const std::map<std::string, std::string*> texts{{"sponsor", &garment.sponsor}, {"tagline", &garment.tagline},
                                                        {"name", &garment.name},       {"number", &garment.number},
                                                        {"badge", &garment.crest},     {"view", &entry.view}};
        if (auto text = texts.find(key); text != texts.end())
            *text->second = value;
        else if (key == "design")
            garment.design = FindDesign(value).name;
        else if (key == "mark")
            garment.mark = value != "no";
        else if (key == "size")
            entry.size = int(Number(value));
        else if (key == "at")
            Place(entry, value);
        else if (value == "main" || value == "second" || value == "third")
            garment.like[key] = value;
        else
            garment.colours[key] = ColourOf(value);
    }

    static void Place(Entry& entry, const std::string& value) {  // left,top,width
        size_t one = value.find(','), two = value.find(',', one + 1);
        if (one == std::string::npos || two == std::string::npos)
            throw std::runtime_error("expected at=left,top,width");
        entry.place.left = Number(value.substr(0, one));
        entry.place.top = Number(value.substr(one + 1, two - one - 1));
        entry.place.width = Number(value.substr(two + 1));
        entry.placed = true;
    }

    void ReadLine(const std::vector<std::string>& words) {
        if (words.empty()) return;
        if (words.size() < 2) throw std::runtime_error("expected a name and a shape");
        if (words[0] == "colour") {
            if (words.size() != 3) throw std::runtime_error("expected colour NAME RRGGBB");
            Colour colour = ColourOf(words[2]);
            colours[words[1]] = colour;
            return;
        }
        bool style = words[0] == "style";
        size_t at = style ? 2 : 1;
        if (words.size() <= at) throw std::runtime_error("expected style NAME SHAPE");
        Entry entry;
        if (auto found = styles.find(words[at]); found != styles.end())
            entry = found->second;
        else
            entry.garment.shape = FindShape(words[at]).name;
        for (size_t i = at + 1; i < words.size(); ++i) Set(entry, words[i]);
        if (style)
            styles[words[1]] = entry;
        else
            Add(words[0], entry);
    }

    void Add(const std::string& name, const Entry& entry) {
        if (name.find_first_of("/\\.") != std::string::npos) throw std::runtime_error("not a plain name: " + name);
        if (entry.size < 32 || entry.size > 4096) throw std::runtime_error("size must lie between 32 and 4096");
        Piece piece = entry.place;
        piece.garment = entry.garment;
        piece.shadow = entry.placed;
        if (name == "+") {
            if (orders.empty()) throw std::runtime_error("+ needs a picture above");
            if (entry.view == "back") piece.garment.shape = FindShape(piece.garment.shape + "-back").name;
            orders.back().pieces.push_back(piece);
            return;
        }
        if (entry.view != "front" && entry.view != "back" && entry.view != "both")
            throw std::runtime_error("view is front, back or both");
        for (const char* view : {"front", "back"}) {
            if (entry.view != "both" && entry.view != view) continue;
            std::string file = name + (entry.view == "both" ? std::string("_") + view : "") + ".png";
            if (!files.insert(file).second) throw std::runtime_error("named twice: " + file);
            piece.garment.shape = FindShape(entry.garment.shape + (view == std::string("back") ? "-back" : "")).name;
            orders.push_back({file, entry.size, {piece}});
        }
    }
};

// A soft shadow a little below the garment, for pictures that show several.
void LayShadow(Picture& ground, const Picture& garment, int left, int top) {
    int size = ground.size, down = size / 50;
    Field soft(size);
    for (int y = std::max(0, -top - down); y < std::min(garment.size, size - top - down); ++y)
        for (int x = std::max(0, -left); x < std::min(garment.size, size - left); ++x)
            soft.Row(y + top + down)[x + left] = garment.At(x, y)[3];
    soft = Blurred(soft, size * .018f);
    for (size_t i = 0; i < soft.values.size(); ++i)
        Blend(&ground.pixels[i * 4], {16, 21, 28}, int(soft.values[i] * .28f));
}

}  // namespace

std::vector<Order> ReadList(const std::string& name, const std::string& text) {
    return Reader().Read(name, text);
}

Picture Draw(const Order& order) {
    if (order.pieces.size() == 1 && !order.pieces[0].shadow) return Dress(order.pieces[0].garment, order.size);
    Picture picture(order.size);
    float unit = order.size / 1000.0f;
    for (const Piece& piece : order.pieces) {
        Picture garment = Dress(piece.garment, int(std::lround(piece.width * unit)));
        int left = int(std::lround(piece.left * unit)), top = int(std::lround(piece.top * unit));
        LayShadow(picture, garment, left, top);
        Lay(picture, garment, left, top);
    }
    return picture;
}

}  // namespace ostrel::wardrobe
