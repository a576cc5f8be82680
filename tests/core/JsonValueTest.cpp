/*
 * Pins down how JSON text becomes values and values become text, and how values behave when
 * copied, edited, merged, walked, destroyed and handed to another thread. Many tests go round in a
 * circle: they parse a text, write the value and compare the result with what went in. Copies may
 * share their content, so several tests keep one aside and check that edits elsewhere leave it as
 * it was. The random tests start from fixed seeds, so a failure comes back on the next run.
 */
#include "engine/core/JsonValue.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>
#include <random>
#include <thread>

#include "engine/core/Log.h"

namespace {

TEST(JsonValue, readsAndWritesTheSameText) {
    // These texts are already in the form that write() produces: no blanks, members in byte order
    // ("10" before "2"), and a point in 1.0 that keeps it a double. The two long integers are the
    // ends of the 64-bit range, and 5e-324 is the smallest double above zero.
    for (const char* text :
         {"null", "true", "0", "-1", "1.0", "0.1", "1e300", "5e-324", "9223372036854775807",
          "-9223372036854775808", R"("")", R"("fourteen bytes")", R"("fifteen  bytes!")",
          R"("攻击前排 \"\\\n\u0001")", "[]", "{}", R"([[],{},[null,1,1.0]])",
          R"({"":0,"1":{"a":[1]},"10":2,"2":3,"a member name beyond 14":4})"}) {
        // A successful parse has to clear what an earlier one left in the error.
        std::string error = "old";
        EXPECT_EQ(JsonValue::parse(text, &error).write(), text);
        EXPECT_EQ(error, "") << text;
    }
    EXPECT_EQ(JsonValue::parse(R"({"a":[1,{}],"b":"x"})").write(true),
              "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": \"x\"\n}");
    // 2^64 - 1 doesn't fit a signed 64-bit integer, so it is read as a double instead of wrapping
    // round.
    EXPECT_EQ(JsonValue::parse("18446744073709551615").type(), JsonValue::Type::Double);
    // A number too small for a double becomes 0.0 and is no error, whereas 1e999 is refused
    // further down. The sign of -0.0 survives.
    EXPECT_EQ(JsonValue::parse("[ 1e-999 ,\t-0.0\r\n]").write(), "[0.0,-0.0]");
    EXPECT_EQ(JsonValue::parse(R"("\u0041\u00e9\u653b\ud83d\ude00\/\b\f\t")").asText(), "Aé攻😀/\b\f\t");
    // A half without its partner becomes U+FFFD, and what follows it is kept: the A behind the
    // first one is still read.
    EXPECT_EQ(JsonValue::parse(R"(["\ud83d\u0041","\udc00","\ud83d"])").write(),
              "[\"\uFFFDA\",\"\uFFFD\",\"\uFFFD\"]");
    // A byte order mark in front of the text is skipped.
    EXPECT_EQ(JsonValue::parse("\uFEFF[1]").write(), "[1]");
    // Raw tabs and line ends inside a text are accepted, though strict JSON wants them escaped.
    EXPECT_EQ(JsonValue::parse("{\"a\": \"written\tby hand:\r\ntwo lines\"}")["a"],
              "written\tby hand:\r\ntwo lines");
}

TEST(JsonValue, keepsMembersInByteOrderAndTheLastOfOneName) {
    // The second row takes the order that the first one left; the others leave its path at some point.
    const auto table = JsonValue::parse(
        R"([{"b":1,"a":2,"10":3,"2":4},{"b":5,"a":6,"10":7,"2":8},{"b":1,"a":2},{"b":1,"c":2,"a":3},{"a":1,"b":2,"a":3},{"b":9,"c":8,"a":7}])");
    // In the fifth row, a is first 1 and then 3: the 3 stays, and the row has two members, not
    // three.
    EXPECT_EQ(
        table.write(),
        R"([{"10":3,"2":4,"a":2,"b":1},{"10":7,"2":8,"a":6,"b":5},{"a":2,"b":1},{"a":3,"b":1,"c":2},{"a":3,"b":2},{"a":7,"b":9,"c":8}])");
}

TEST(JsonValue, brokenTextReadsAsNullAndSaysWhere) {
    struct Case {
        // A std::string with a given length can carry zero bytes, which would end a plain C
        // string.
        std::string text;
        const char* place;
    };
    for (const auto& [text, place] : {
             Case{"", "no value at line 1, column 1"},
             {"{\"a\":1,\n \"b\" 2}", "no colon at line 2, column 6"},
             {"[1] 2", "more text behind the value at line 1, column 5"},
             {"[1", "no comma or ] at line 1, column 3"},
             {"[1,]", "no value at line 1, column 4"},
             {"{\"a\":1,}", "no member name at line 1, column 8"},
             {"{\"a\":1", "no comma or } at line 1, column 7"},
             {"\"a", "unfinished text at line 1, column 3"},
             {{"\"zeros of the disk\0\0\"", 21}, "control character at line 1, column 19"},
             {"\"\\x\"", "bad escape at line 1, column 3"},
             {"\"\\u-123\"", "bad escape at line 1, column 4"},
             {"\"\xc3(\"", "broken UTF-8 at line 1, column 2"},
             {"[\n\"\xed\xa0\x80\"]", "broken UTF-8 at line 2, column 2"},
             {"\"\xf0\x9f\x98", "broken UTF-8 at line 1, column 2"},
             {std::string("1\0 2", 4), "more text behind the value at line 1, column 2"},
             {"01", "more text behind the value at line 1, column 2"},
             {"1.", "no digit at line 1, column 3"},
             {"1e999", "number out of range at line 1, column 6"},
             {"NaN", "no value at line 1, column 1"},
             {R"([{"a\"b":1},{"a"b":1}])", "no colon at line 1, column 17"},
             {std::string(1000000, '['), "nested too deeply at line 1, column 201"},
         }) {
        std::string error;
        EXPECT_TRUE(JsonValue::parse(text, &error).isNull()) << text.substr(0, 20);
        EXPECT_EQ(error, place) << text.substr(0, 20);
    }
    // 200 levels are the most that is read; the case above fails at bracket 201.
    EXPECT_TRUE(JsonValue::parse(std::string(200, '[') + std::string(200, ']')).isList());
}

TEST(JsonValue, anyDamagedTextIsReadOrRefused) {
    const std::string sound =
        R"({"hero":[{"id":1,"name":"攻击","rate":-1.5e3},{"id":2,"name":"\ud83d\ude00\n"}],"ok":true})";
    std::mt19937 random(7);
    for (int i = 0; i < 20000; ++i) {
        std::string text = sound;
        // One to three changes are made to a copy of the sound text. About a third of them cut out
        // up to eight bytes, the rest overwrite one byte with another from the text or with a
        // random one.
        for (int changes = 1 + random() % 3; changes > 0; --changes) {
            const std::size_t at = random() % text.size();
            if (random() % 3 == 0)
                text.erase(at, 1 + random() % 8);
            else
                text[at] = random() % 2 ? text[random() % text.size()] : static_cast<char>(random());
            // The next change takes a remainder by the size, so the text must not stay empty.
            if (text.empty()) text.push_back(sound[0]);
        }
        std::string error;
        const auto value = JsonValue::parse(text, &error);
        // Whether the damaged text was read or refused, the value that came out must survive being
        // written and read again.
        ASSERT_EQ(JsonValue::parse(value.write()), value) << text;
    }
}

TEST(JsonValue, whatItWritesCanAlwaysBeRead) {
    // The first text ends after two of a character's three bytes, and each stray byte becomes a
    // U+FFFD of its own. JSON has no infinity, so null is written for it.
    const auto value = JsonValue::list({"cut \xe6\x94", std::numeric_limits<double>::infinity(), "\x7f\x1f"});
    EXPECT_EQ(value.write(), "[\"cut \uFFFD\uFFFD\",null,\"\x7f\\u001F\"]");
}

TEST(JsonValue, readsStrictlyOrGenerously) {
    struct Case {
        JsonValue value;
        // The as functions are strict: a value of another kind gives zero, false or an empty text.
        // Thus 7 has no asDouble, and 2.5 no asInt.
        int asInt;
        double asDouble;
        bool asBool;
        const char* asText;
        // The to functions convert where they can: 2.5 is cut to 2, and " 12 coins" gives 12 as an
        // int though 0 as a double.
        int toInt;
        double toDouble;
        bool toBool;
        const char* toText;
    };
    enum Quality { Purple = 4 };
    // 4294967298 is 2^32 + 2, which a plain cast to 32 bits would turn into 2. It is held at
    // MostAmount instead, and numbers too low stop at -MostAmount.
    for (const Case& c : {
             Case{nullptr, 0, 0, false, "", 0, 0, false, ""},
             {true, 0, 0, true, "", 0, 0, true, ""},
             {7, 7, 0, false, "", 7, 7, true, "7"},
             {Purple, 4, 0, false, "", 4, 4, true, "4"},
             {4294967298, MostAmount, 0, false, "", MostAmount, 4294967298.0, true, "4294967298"},
             {2.5, 0, 2.5, false, "", 2, 2.5, false, "2.5"},
             {-1e30, 0, -1e30, false, "", -MostAmount, -1e30, false, "-1e30"},
             {"-99999999999999999999", 0, 0, false, "-99999999999999999999", -MostAmount, 0, false,
              "-99999999999999999999"},
             {" 12 coins", 0, 0, false, " 12 coins", 12, 0, false, " 12 coins"},
             {JsonValue::list({1}), 0, 0, false, "", 0, 0, false, ""},
         }) {
        const std::string shown = c.value.write();
        EXPECT_EQ(c.value.asInt(), c.asInt) << shown;
        EXPECT_EQ(c.value.asDouble(), c.asDouble) << shown;
        EXPECT_EQ(c.value.asBool(), c.asBool) << shown;
        EXPECT_EQ(c.value.asText(), c.asText) << shown;
        EXPECT_EQ(c.value.toInt(), c.toInt) << shown;
        EXPECT_EQ(c.value.toDouble(), c.toDouble) << shown;
        EXPECT_EQ(c.value.toBool(), c.toBool) << shown;
        EXPECT_EQ(c.value.toText(), c.toText) << shown;
    }
}

TEST(JsonValue, aBalanceMayBeFarLargerThanACount) {
    // toAmount() stops at MostWealth where toInt() stops at MostAmount. It reads digits in a text
    // too.
    const std::pair<JsonValue, Amount> cases[] = {{1'500'000'000, 1'500'000'000},
                                                  {std::numeric_limits<std::int64_t>::min(), -MostWealth},
                                                  {"2000000000", 2'000'000'000},
                                                  {"99999999999999999999", MostWealth},
                                                  {1e30, MostWealth}};
    for (const auto& [value, amount] : cases) EXPECT_EQ(value.toAmount(), amount) << value.write();
    EXPECT_EQ(amountTimes(MostWealth, 99), MostWealth);
    // The product, -6'000'000'000, is beyond 32 bits and must come out exact.
    EXPECT_EQ(amountTimes(3'000'000'000, -2), -6'000'000'000);
}

TEST(JsonValue, readingWhatIsMissingGivesNullAndAddsNothing) {
    const auto value = JsonValue::parse(R"({"a":null,"list":[1]})");
    // Reading a missing member gives a null that can be read further, so a chain needs no checks
    // on the way.
    EXPECT_TRUE(value["b"]["c"][3]["d"].isNull());
    EXPECT_TRUE(value["list"][1].isNull() && value["list"][-1].isNull() && value["list"]["a"].isNull());
    // A null can be walked like an empty object or list, so loops over missing parts simply don't
    // run.
    EXPECT_TRUE(value["b"].members().begin() == value["b"].members().end() &&
                value["b"].items().begin() == nullptr);
    // A member that holds null reads like a missing one; has() tells them apart.
    EXPECT_TRUE(value.has("a"));
    EXPECT_FALSE(value.has("b"));
    EXPECT_EQ(value.size(), 2);
}

TEST(JsonValue, copiesAreValuesOfTheirOwn) {
    const auto original = JsonValue::parse(R"({"rows":[{"id":1,"n":1},{"id":2,"n":1}],"x":"y"})");
    const std::string before = original.write();
    JsonValue copy = original;
    copy.edit("rows").editItem(0).set("new", 5);
    copy.edit("rows").editItem(1).remove("id");
    // The list has two rows, so asking for item 3 fills the gap: item 2 becomes null and item 3 an
    // object.
    copy.edit("rows").editItem(3).edit("deep").set("er", original);
    // The inserted value is a part of the very copy that is being changed. The rows move up by
    // one, which puts the null at index 3, where the next line removes it.
    copy.edit("rows").insert(0, copy["x"]);
    copy.edit("rows").removeItem(3);
    EXPECT_FALSE(copy.remove("absent"));
    EXPECT_EQ(original.write(), before);
    EXPECT_EQ(copy.write(),
              R"({"rows":["y",{"id":1,"n":1,"new":5},{"n":1},{"deep":{"er":)" + before + R"(}}],"x":"y"})");
}

TEST(JsonValue, anyChangesToSharedCopiesGiveWhatAMapGives) {
    std::mt19937 random(3);
    // Each value is paired with a plain std::map that goes through the same changes and serves as
    // the truth. Four pairs suffice for copies to be changed while others still hold the same
    // content.
    std::vector<std::pair<JsonValue, std::map<std::string, std::string>>> pairs(4);
    for (auto& [value, model] : pairs) value = JsonValue::object();
    for (int i = 0; i < 100000; ++i) {
        auto& [value, model] = pairs[random() % pairs.size()];
        // Up to 17 repeats of one of four letters make 69 possible names, the empty one among
        // them, so names are often met again.
        const std::string name(random() % 18, static_cast<char>('a' + random() % 4));
        switch (random() % 8) {
            case 0:
                // std::pair makes its copy first, so a pair may be drawn as its own target.
                pairs[random() % pairs.size()] = std::pair(value, model);
                break;
            case 1:
                value = JsonValue::parse(value.write());
                break;
            case 2:
            case 3:
                ASSERT_EQ(value.remove(name), model.erase(name) == 1);
                break;
            default:
                value.set(name, model[name] = std::string(random() % 30, 'x'));
                break;
        }
        ASSERT_EQ(value.size(), static_cast<int>(model.size()));
        // std::map orders its names by bytes as well, so both can be walked in step.
        auto expected = model.begin();
        for (const auto& [member, text] : value.members()) {
            ASSERT_EQ(member, expected->first);
            ASSERT_EQ(text.textView(), (expected++)->second);
        }
    }
}

TEST(JsonValue, namesOfAnotherComeAtOnceAsNulls) {
    JsonValue evens, thirds, wanted;
    for (int i = 0; i < 200; ++i) {
        if (i % 2 == 0) evens.set(std::to_string(i), i), wanted.set(std::to_string(i), i);
        if (i % 3 == 0) thirds.set(std::to_string(i), "x");
        if (i % 3 == 0 && i % 2 != 0) wanted.set(std::to_string(i), nullptr);
    }
    // Taken before the merge, to show that names added to evens don't turn up here.
    const JsonValue copy = evens;
    evens.addNamesOf(thirds);
    // 6 is in both and keeps its number; 3 is in thirds alone and arrives as null, not as "x".
    EXPECT_EQ(evens.write(), wanted.write());
    EXPECT_EQ(copy.size(), 100);
    // What isn't an object has no names to give and changes nothing.
    for (const JsonValue& other : {JsonValue(), JsonValue(7), JsonValue::list({1})}) evens.addNamesOf(other);
    EXPECT_EQ(evens, wanted);
}

TEST(JsonValue, aWalkSeesTheValueAsItWas) {
    JsonValue value = JsonValue::object({{"b", 1}, {"a", 2}});
    std::string seen;
    // The loop changes the object it walks over. It must still visit a and b once each, and not
    // the ca and cb added on the way.
    for (const auto& [name, member] : value.members()) {
        seen += std::string(name) + member.toText();
        value.remove(name);
        // name and member are used here although the member was removed a line earlier, so the
        // walk has to keep them alive.
        value.set(std::string("c").append(name), member);
    }
    EXPECT_EQ(seen, "a2b1");
    EXPECT_EQ(value.write(), R"({"ca":2,"cb":1})");
}

TEST(JsonValue, writingMakesWhatIsEmptyAndLeavesTheRestAlone) {
    int logged = 0;
    setLogSink([&](LogLevel, std::string_view) { ++logged; });
    JsonValue null, text = "", number = 5, list = JsonValue::list();
    // Null becomes an object for edit() and a list for append(). The empty text below turns into
    // an object likewise.
    null.edit("a").append(1);
    text.set("a", 1);
    EXPECT_EQ(logged, 0);
    // A number is not replaced by an object or list, and a list takes neither a name nor index -1.
    // These four attempts change nothing and log a line each.
    number.set("a", 1);
    number.append(1);
    list.set("a", 1);
    // Even a refused editItem() returns something that can be assigned to; the 1 is lost.
    list.editItem(-1) = 1;
    EXPECT_EQ(logged, 4);
    // The sink refers to the local counter, so it must go before the test returns.
    setLogSink(nullptr);
    EXPECT_EQ(JsonValue::list({null, text, number, list}).write(), R"([{"a":[1]},{"a":1},5,[]])");
}

TEST(JsonValue, deepValuesAreDestroyedWithoutExhaustingTheStack) {
    JsonValue deep;
    // Lists and objects take turns, so both kinds are destroyed at depth. One nested call for each
    // of the million levels would overflow the stack.
    for (int i = 0; i < 1000000; ++i)
        deep = i % 2 ? JsonValue::list({deep}) : JsonValue::object({{"a", deep}});
}

TEST(JsonValue, aDetachedPartLivesOnAnotherThread) {
    const auto table = JsonValue::parse(
        R"([{"a name that is long":"a text that is long","b":[1]},{"a name that is long":"another one","b":[2]}])");
    // Both captures are made on this thread before the worker starts. detached() gives the worker
    // content that shares nothing with table, which is changed through copies on both sides at
    // once.
    std::thread worker([part = table.detached(), expected = table.write()]() mutable {
        for (int i = 0; i < 10000; ++i) {
            JsonValue copy = part;
            copy.editItem(i % 2).edit("b").append(i);
        }
        EXPECT_EQ(part.write(), expected);
    });
    // Counts shared with the worker would go wrong here.
    for (int i = 0; i < 10000; ++i) {
        JsonValue copy = table;
        copy.editItem(i % 2).edit("b").append(i);
    }
    worker.join();
    // Compared after the join: the edits were made to copies, so table must be as it was.
    EXPECT_EQ(table, table.detached());
}

}  // namespace
