#include "engine/core/records/json.h"

#include <gtest/gtest.h>

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <limits>
#include <random>

#include "engine/core/colour.h"

namespace json = engine::json;

namespace {

enum class Kind { None = -1, Shirt = 0, Socks = 2 };

struct Size {
    float width = 0;
    float height = 1.5f;
    JSON_FIELDS(width, height)
};

struct Named {
    virtual ~Named() = default;
    std::string name;
    int syncVersion = 0;
    JSON_FIELDS(name, (syncVersion, "__v"))
};

struct Product : Named {
    Kind kind = Kind::None;
    bool visible = true;
    std::optional<std::string> code;
    std::vector<std::string> colours;
    std::vector<std::shared_ptr<Size>> sizes;
    std::shared_ptr<Size> largest;
    glm::vec2 position{0, 0};
    glm::vec3 scale{1, 1, 1};
    glm::quat rotation{0, 0, 0, 0};
    engine::Colour colour;
    double price = 0;
    std::string unsaved = "unsaved";
    JSON_FIELDS_WITH_BASE(Named, kind, visible, code, colours, sizes, largest, position, scale, rotation, colour, price)
};

struct Folder {
    std::string name;
    std::shared_ptr<Folder> inner;
    std::vector<Folder> others;
    JSON_FIELDS(name, inner, others)
};

struct Table {
    std::map<std::string, int> rows;
    mutable std::vector<std::string> keys;
    mutable std::vector<int> values;
    JSON_FIELDS(keys, values)
    void BeforeWrite() const {
        keys.clear();
        values.clear();
        for (const auto& [key, value] : rows) keys.push_back(key), values.push_back(value);
    }
    void AfterRead() {
        rows.clear();
        for (size_t i = 0; i < std::min(keys.size(), values.size()); ++i) rows[keys[i]] = values[i];
    }
};

Product Sample() {
    Product product;
    product.name = "Jersey \"9\"\\\n\x01 è";
    product.syncVersion = 7;
    product.kind = Kind::Socks;
    product.colours = {"09", ""};
    product.sizes = {std::make_shared<Size>(Size{3.05f, -0.0f}), nullptr};
    product.position = {0.1f, -2};
    product.rotation = {4, 1, 2, 3};  // w first
    product.price = 100000;
    return product;
}

constexpr std::string_view sampleText =
    R"({"name":"Jersey \"9\"\\\n\u0001 è","__v":7,"kind":2,"visible":true,"code":"","colours":["09",""],)"
    R"("sizes":[{"width":3.05,"height":0},{"width":0,"height":1.5}],"largest":{"width":0,"height":1.5},)"
    R"("position":{"x":0.1,"y":-2},"scale":{"x":1,"y":1,"z":1},"rotation":{"x":1,"y":2,"z":3,"w":4},)"
    R"("colour":{"r":0,"g":0,"b":0,"a":0},"price":100000})";

TEST(Json, WritesEveryStoredFieldInDeclaredOrderAndReadsItBack) {
    EXPECT_EQ(json::Write(Sample()), sampleText);
    const auto read = json::Read<Product>(sampleText);
    ASSERT_TRUE(read);
    EXPECT_EQ(json::Write(*read), sampleText);
    EXPECT_EQ(read->name, Sample().name);
    EXPECT_EQ(read->code, "");
    EXPECT_EQ(read->largest->height, 1.5f);
    EXPECT_EQ(read->unsaved, "unsaved");
    EXPECT_TRUE(json::Equal(*read, Sample()));
}

TEST(Json, NumbersHaveOneText) {
    const std::pair<float, std::string> cases[] = {{0, "0"},
                                                   {-0.0f, "0"},
                                                   {3.05f, "3.05"},
                                                   {1e6f, "1000000"},
                                                   {1e-7f, "0.0000001"},
                                                   {1e20f, "1e+20"},
                                                   {-12.5f, "-12.5"},
                                                   {std::numeric_limits<float>::quiet_NaN(), "0"},
                                                   {std::numeric_limits<float>::infinity(), "0"}};
    for (const auto& [number, text] : cases)
        EXPECT_EQ(json::Write(Size{number, 0}), "{\"width\":" + text + ",\"height\":0}");
}

TEST(Json, ReadingKeepsDefaultsAndLastOfRepeatedKeys) {
    const std::tuple<std::string_view, float, float> cases[] = {
        {R"({})", 0, 1.5f},
        {R"( { "height" : 2 , "width" : 1 } )", 1, 2},
        {R"({"other":[1,{"width":9},"\n"],"width":3})", 3, 1.5f},
        {R"({"width":null,"height":"2"})", 0, 1.5f},
        {R"({"height":{"height":9},"width":[1]})", 0, 1.5f},
        {R"({"width":1,"height":2,"width":4})", 4, 2},
        {R"({"\u0077idth":5})", 5, 1.5f},
        {R"({"width":1e-60,"height":1e60})", 0, 1.5f},
        {"\uFEFF{\"width\":1}", 1, 1.5f},
    };
    for (const auto& [text, width, height] : cases) {
        const auto size = json::Read<Size>(text);
        ASSERT_TRUE(size) << text;
        EXPECT_EQ(size->width, width) << text;
        EXPECT_EQ(size->height, height) << text;
    }
}

TEST(Json, WholeNumbersAndEnumerations) {
    const std::tuple<std::string_view, int, int> cases[] = {{R"({"__v":3.0,"kind":77})", 3, 77},
                                                            {R"({"__v":3.5,"kind":2.0})", 0, 2},
                                                            {R"({"__v":99999999999,"kind":-5})", 0, -5},
                                                            {R"({"__v":-2e2,"kind":true})", -200, -1}};
    for (const auto& [text, version, kind] : cases) {
        const auto product = json::Read<Product>(text);
        EXPECT_EQ(product->syncVersion, version) << text;
        EXPECT_EQ(static_cast<int>(product->kind), kind) << text;
    }
}

TEST(Json, EscapesBecomeUtf8) {
    const auto named = json::Read<Named>(R"({"name":"\u00e8 \ud83d\ude00 \ud83d x \ude00 \/"})");
    EXPECT_EQ(named->name, "è 😀 \uFFFD x \uFFFD /");
}

TEST(Json, WhatIsNoUtf8IsNotWritten) {
    Named file;
    file.name = "caf\xE9.pdf è";
    EXPECT_EQ(json::Write(file), "{\"name\":\"caf\uFFFD.pdf è\",\"__v\":0}");
}

TEST(Json, MalformedTextIsReportedAndChangesNothing) {
    const std::string deep = R"({"a":)" + std::string(5000, '[') + std::string(5000, ']') + "}";
    const std::string_view cases[] = {"",
                                      "[]",
                                      "null",
                                      "7",
                                      "{",
                                      "{}x",
                                      "{\"width\":2,\uFEFF\"height\":3}",
                                      R"({"width":})",
                                      R"({"width":1,})",
                                      R"({"width":01x})",
                                      R"({"width":-})",
                                      R"({"width":1.})",
                                      R"({width:1})",
                                      R"({"width":2 "height":3})",
                                      R"({"width":2,"a":"\q"})",
                                      R"({"width":2,"a":"\u12g4"})",
                                      R"({"width":2,"a":nul})",
                                      deep};
    for (const std::string_view text : cases) {
        std::string error;
        EXPECT_FALSE(json::Read<Size>(text, &error)) << text;
        EXPECT_NE(error, "") << text;
        Size size{8, 9};
        EXPECT_FALSE(json::Overwrite(size, text)) << text;
        EXPECT_EQ(size.width, 8) << text;
    }
}

struct Shelf {
    std::vector<json::Unread> sizes;
    JSON_FIELDS(sizes)
};

TEST(Json, OneBadEntryCostsNoOther) {
    const std::string deep = std::string(5000, '[') + "\"]}\"" + std::string(5000, ']');
    const auto text = R"({"more":1,"sizes":[ {"width":1}, {"a":)" + deep + R"(},null,{"width":}, 7 ,{"width":2}]})";
    const auto shelf = json::Read<Shelf>(text);
    ASSERT_TRUE(shelf);
    std::vector<float> widths;
    for (const json::Unread& entry : shelf->sizes)
        if (const auto size = json::Read<Size>(entry.text)) widths.push_back(size->width);
    EXPECT_EQ(shelf->sizes.size(), 6u);
    EXPECT_EQ(widths, (std::vector<float>{1, 2}));
    for (const std::string_view cut : {R"({"sizes":[{"width":1)", R"({"sizes":[{"width":1}")", R"({"sizes":[)"})
        EXPECT_FALSE(json::Read<Shelf>(cut)) << cut;
}

TEST(Json, EveryTruncatedTextIsRefused) {
    for (size_t length = 0; length < sampleText.size(); ++length)
        ASSERT_FALSE(json::Read<Product>(sampleText.substr(0, length))) << length;
}

TEST(Json, DamagedTextIsReadOrRefusedTheSameWayBySkippingAndReading) {
    std::mt19937 random(7);
    const std::string_view pieces = "{}[]\",:\\0-.eutn ";
    int readable = 0;
    for (int run = 0; run < 20000; ++run) {
        std::string text(sampleText);
        for (int change = 0; change < 2; ++change) {
            const size_t at = random() % text.size();
            if (random() % 3 == 0)
                text.erase(at, random() % 8);
            else
                text[at] = pieces[random() % pieces.size()];
        }
        const auto product = json::Read<Product>(text);
        ASSERT_EQ(product.has_value(), json::IsWellFormed(text, nullptr)) << text;
        if (!product) continue;
        ++readable;
        const std::string again = json::Write(*product);
        ASSERT_EQ(json::Write(*json::Read<Product>(again)), again) << text;
    }
    EXPECT_GT(readable, 1000);
}

TEST(Json, OverwriteChangesOnlyWhatTheTextHas) {
    Product product = Sample();
    const auto largest = product.largest = std::make_shared<Size>(Size{5, 6});
    EXPECT_TRUE(json::Overwrite(product, R"({"colours":["1"],"largest":{"width":7},"price":2.5})"));
    EXPECT_EQ(product.name, Sample().name);
    EXPECT_EQ(product.colours, std::vector<std::string>{"1"});
    EXPECT_EQ(product.largest, largest);
    EXPECT_EQ(largest->width, 7);
    EXPECT_EQ(largest->height, 6);
    EXPECT_EQ(product.price, 2.5);
}

TEST(Json, RecordsThatContainTheirOwnTypeEnd) {
    Folder folder{"a", std::make_shared<Folder>(Folder{"b"}), {{"c"}}};
    const std::string text =
        R"({"name":"a","inner":{"name":"b","inner":{},"others":[]},"others":[{"name":"c","inner":{},"others":[]}]})";
    EXPECT_EQ(json::Write(folder), text);
    EXPECT_EQ(json::Write(*json::Read<Folder>(text)), text);
    EXPECT_EQ(json::Write(json::Copy(folder)), text);
}

TEST(Json, CopyIsIndependentAndEqual) {
    Product product = Sample();
    product.unsaved = "changed";
    const Product copy = json::Copy(product);
    EXPECT_EQ(json::Write(copy), sampleText);
    EXPECT_EQ(copy.unsaved, "unsaved");
    EXPECT_EQ(copy.code, "");
    EXPECT_NE(copy.sizes[0], product.sizes[0]);
    EXPECT_TRUE(json::Equal(copy, product));
    copy.sizes[0]->width = 8;
    EXPECT_FALSE(json::Equal(copy, product));
    EXPECT_EQ(product.sizes[0]->width, 3.05f);
}

struct Player {
    std::string id;
    int number = 0;
    std::shared_ptr<Size> size = std::make_shared<Size>();
    std::string unsaved = "unsaved";
    const std::string& Identity() const { return id; }
    JSON_FIELDS(id, number, size)
};
struct Squad {
    std::string name;
    std::shared_ptr<Player> captain = std::make_shared<Player>();
    std::vector<std::shared_ptr<Player>> players;
    JSON_FIELDS(name, captain, players)
};

TEST(Json, AnUpdatedRecordKeepsTheObjectsThatOthersHold) {
    const auto player = [](const char* id, int number) {
        return std::make_shared<Player>(Player{id, number, std::make_shared<Size>()});
    };
    Squad squad{"Lupi", player("a", 1), {player("a", 1), player("b", 2), player("b", 3)}};
    const auto captain = squad.captain;
    const auto before = squad.players;
    before[1]->unsaved = "held";
    const auto size = before[1]->size;
    const Squad newer{"Falchi", player("c", 4), {player("b", 5), player("d", 6), player("b", 7), player("b", 8)}};
    json::Update(squad, newer);
    EXPECT_EQ(json::Write(squad), json::Write(newer));
    EXPECT_EQ(squad.captain, captain);
    EXPECT_EQ(squad.players[0], before[1]);
    EXPECT_EQ(squad.players[2], before[2]);
    EXPECT_NE(squad.players[3], before[2]);
    EXPECT_EQ(before[1]->unsaved, "held");
    EXPECT_NE(before[1]->size, size) << "what has no identity may be shared with copies";
    EXPECT_NE(squad.players[1], newer.players[1]);
    EXPECT_EQ(before[0]->number, 1);
    json::Update(squad, squad);
    EXPECT_EQ(json::Write(squad), json::Write(newer));
}

TEST(Json, HooksRunBeforeWritingAndAfterReading) {
    Table table;
    table.rows = {{"it", 1}, {"en", 2}};
    EXPECT_EQ(json::Write(table), R"({"keys":["en","it"],"values":[2,1]})");
    EXPECT_EQ(json::Read<Table>(json::Write(table))->rows, table.rows);
    EXPECT_EQ(json::Copy(table).rows, table.rows);
}

}  // namespace
