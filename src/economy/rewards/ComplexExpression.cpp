/*
 * Turns a text of joined comparisons into a tree and evaluates it. The constructor normalizes the
 * text and lets Split cut it into parts, each of which is again a ComplexExpression and may split
 * further. One without parts holds a single comparison, made by RequirementFactory, or the plain
 * word true or false.
 */
#include "economy/rewards/ComplexExpression.h"

#include "core/engine/CDebug.h"

ComplexExpression::ComplexExpression(const std::string& expressionValue, ComparerConnector connector)
    : _expressionValue(expressionValue), _connector(connector) {
    std::erase_if(_expressionValue, [](unsigned char c) { return std::isspace(c); });
    for (const char* twice : {"&&", "||"})
        for (size_t at; (at = _expressionValue.find(twice)) != std::string::npos;)
            _expressionValue.erase(at, 1);

    Split(_expressionValue);
    // With parts, Value stays false until MeetRequirement is first called; a single comparison is
    // evaluated right here.
    if (!expressionParts.empty()) return;
    CDebug::Log("EXPRESSION: ", _expressionValue);
    // The two words contain no comparison, so the factory would refuse them; Evaluate compares the
    // text instead.
    if (_expressionValue != "true" && _expressionValue != "false")
        _requirement = RequirementFactory::CreateExpressionRequirement(_expressionValue);
    MeetRequirement();
    CDebug::Log("VALUE: ", Value);
}

// Parts end at each & and |. One that begins with a parenthesis is a group: it reaches to the closing one,
// and is read without the two.
void ComplexExpression::Split(const std::string& text) {
    size_t start = 0;
    int depth = 0;
    auto part = [&](size_t end) {
        bool isGroup = text[start] == '(';
        return isGroup ? text.substr(start + 1, end - start - 2) : text.substr(start, end - start);
    };
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[start] == '(' && text[i] == '(') ++depth;
        if (text[start] == '(' && text[i] == ')' && --depth == 0)
            CDebug::Log("PREPARE EXPRESSION: ", text.substr(start + 1, i - start - 1));
        // A sign inside a group does not split. In "(a=1|b=2)&c=3" the depth is 1 at the | and 0
        // at the &, which gives the parts "a=1|b=2" and "c=3".
        if (depth > 0 || i == start || (text[i] != '&' && text[i] != '|')) continue;
        expressionParts.emplace_back(part(i),
                                     text[i] == '&' ? ComparerConnector::And : ComparerConnector::Or);
        start = i + 1;
    }
    // The last part takes over the connector of the whole, which the loop in Evaluate does not
    // read.
    if (!expressionParts.empty()) expressionParts.emplace_back(part(text.size()), _connector);
}

bool ComplexExpression::MeetRequirement() {
    return Value = Evaluate();
}

bool ComplexExpression::Evaluate() {
    if (expressionParts.empty())
        return _requirement ? _requirement->MeetRequirement() : _expressionValue == "true";

    // Without short-circuiting, so that each part raises its event with the present value.
    bool result = expressionParts[0].MeetRequirement();
    for (size_t i = 1; i < expressionParts.size(); ++i) {
        bool next = expressionParts[i].MeetRequirement();
        // The connector is stored with the part before it. True | true & false gives (true | true)
        // & false, which is false.
        bool isAnd = expressionParts[i - 1]._connector == ComparerConnector::And;
        result = isAnd ? result && next : result || next;
    }
    return result;
}
