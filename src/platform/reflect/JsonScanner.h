#pragma once

#include <cstdint>
#include <string>
#include <string_view>

enum class JsonForm { Null, Bool, Number, Text, List, Object };

// A number without point or exponent is whole, unless it needs more than 64 bits.
struct JsonNumber {
    bool isWhole;
    int64_t whole;
    double value;

    JsonNumber(int64_t whole) : isWhole(true), whole(whole), value(double(whole)) {}
    JsonNumber(double value) : isWhole(false), whole(0), value(value) {}
};

// How much memory the lists and objects of one text may take. "[{},{},{}...]" makes a whole record of three
// letters, so the length of a text says little.
class JsonMemory {
public:
    bool Take(size_t bytes) { return (taken += bytes) <= MaxBytes; }

private:
    static constexpr size_t MaxBytes = 128 << 20;
    size_t taken = 0;
};

// A pull parser: walks once through a JSON text and hands out its values as they come, straight from the
// text. All its errors are JsonErrors with line and column.
//
// For each value ask its form, then take it by exactly one call of what fits the form, or by Skip.
class JsonScanner {
public:
    enum class Syntax { Strict, ByHand };  // by hand: comments, and a comma after the last element
    static constexpr int MaxDepth = 200;   // of lists and objects in each other; also of what is written

    JsonScanner(std::string_view text, Syntax syntax);

    JsonForm GetForm();
    bool GetBool() { return *valueStart == 't'; }
    JsonNumber GetNumber();
    std::string_view GetText();  // valid until the next text is taken

    template <class F>
    void EachElement(F visit) {
        Enter();
        for (bool more = !Leave(']'); more; more = Next(']')) visit(*this);
    }
    template <class F>
    void EachMember(F visit) {
        Enter();
        for (bool more = !Leave('}'); more; more = Next('}')) visit(GetKey(), *this);
    }
    void Skip();
    void TakeMemory(size_t bytes) {  // before anything is added for the current value
        if (!memory.Take(bytes)) Fail("there is too much in this text");
    }
    void ExpectEnd();

    int Line();  // of the value whose form was asked last
    [[noreturn]] void Fail(const std::string& problem) const { FailAt(valueStart, problem); }

private:
    char Peek() const { return at < end ? *at : '\0'; }
    void SkipBlanks();
    void SkipComment();
    void SkipWord(std::string_view word);
    void SkipDigits();
    void Enter();
    bool Leave(char bracket);  // true when the list or object is over
    bool Next(char bracket);   // true when another element follows
    std::string_view GetKey();
    void Unescape();
    uint32_t GetHexCode();
    [[noreturn]] void FailAt(const char* position, const std::string& problem) const;

    const char* begin;
    const char* at;
    const char* end;
    const char* valueStart;
    const char* counted;  // up to here the lines are counted
    int line = 1;
    int depth = 0;
    JsonMemory memory;
    bool byHand;
    std::string unescaped;
};
