// A recursive descent parser for the small language inside ${...}, with one function for each level of precedence.
#include "Expression.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <optional>
#include <stdexcept>
#include <vector>

namespace assetc {
namespace {

using Error = std::invalid_argument;

// The whole text must be a finite number: "12px", "" and " 5" stay texts, and so do "inf" and
// "nan", which from_chars would accept. Unlike strtod, from_chars does not depend on the locale.
std::optional<double> numberIn(const std::string& text) {
    double number = 0;
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    if (text.empty() || rest != end || error != std::errc() || !std::isfinite(number)) return {};
    return number;
}

double toNumber(const std::string& text) {
    const auto number = numberIn(text);
    if (!number) throw Error("'" + text + "' is not a number");
    return *number;
}

std::string toText(double number) {
    // A division by zero arrives here as infinity or NaN and is refused.
    if (!std::isfinite(number)) throw Error("the result is not a number");
    char text[40];
    std::snprintf(text, sizeof text, "%.6f", number);
    std::string result = text;
    // "2.500000" becomes "2.5", and "3.000000" becomes "3." and then "3". Tiny negative numbers
    // round to "-0", which is returned as "0".
    result.erase(result.find_last_not_of('0') + 1);
    if (result.back() == '.') result.pop_back();
    return result == "-0" ? "0" : result;
}

// min and max take one or more arguments, the others exactly one. A known name with the wrong
// count gets the same error as an unknown one.
double call(const std::string& name, const std::vector<double>& arguments) {
    if (name == "min" && !arguments.empty()) return *std::min_element(arguments.begin(), arguments.end());
    if (name == "max" && !arguments.empty()) return *std::max_element(arguments.begin(), arguments.end());
    if (arguments.size() == 1) {
        if (name == "sin") return std::sin(arguments[0]);
        if (name == "cos") return std::cos(arguments[0]);
        if (name == "abs") return std::abs(arguments[0]);
        if (name == "round") return std::round(arguments[0]);
    }
    throw Error("no function " + name + " with " + std::to_string(arguments.size()) + " arguments");
}

// Each level calls the next tighter one, from choice() down to single(), and evaluates while it
// reads, without building a tree. Values travel as text and become numbers only where an operator
// needs them. next() only looks ahead; take() and single() consume a token by moving `position` to
// `end`.
class Parser {
public:
    Parser(const std::string& text, const Values& values) : text(text), values(values) {}

    std::string parse() {
        const std::string value = choice();
        // Anything left over is an error, for example the second sign in "a < b < c", as
        // comparison() handles just one.
        if (!next().empty()) throw Error("unexpected '" + next() + "'");
        return value;
    }

private:
    std::string choice() {
        const std::string condition = comparison();
        if (!take("?")) return condition;
        // Both branches are evaluated whatever the condition says, so an unknown parameter in the
        // unused one is still an error. The recursion on the right lets choices be chained: a ? b
        // : c ? d : e.
        const std::string yes = choice();
        expect(":");
        const std::string no = choice();
        return isTrue(condition) ? yes : no;
    }

    std::string comparison() {
        const std::string left = sum();
        for (const char* sign : {"==", "!=", "<=", ">=", "<", ">"}) {
            if (take(sign)) return compare(sign, left, sum()) ? "1" : "0";
        }
        return left;
    }

    static bool compare(const std::string& sign, const std::string& left, const std::string& right) {
        // Equality compares as numbers if both sides are numbers, so 1.0 == 1 holds, and as text
        // otherwise. The signs for order need numbers on both sides.
        const auto a = numberIn(left), b = numberIn(right);
        if (sign == "==") return a && b ? *a == *b : left == right;
        if (sign == "!=") return a && b ? *a != *b : left != right;
        if (sign == "<=") return toNumber(left) <= toNumber(right);
        if (sign == ">=") return toNumber(left) >= toNumber(right);
        return sign == "<" ? toNumber(left) < toNumber(right) : toNumber(left) > toNumber(right);
    }

    std::string sum() {
        std::string value = product();
        // The loop groups from the left: 10 - 3 - 2 is 7 - 2 and gives 5.
        while (true) {
            if (take("+")) {
                value = toText(toNumber(value) + toNumber(product()));
            } else if (take("-")) {
                value = toText(toNumber(value) - toNumber(product()));
            } else {
                return value;
            }
        }
    }

    std::string product() {
        std::string value = single();
        while (true) {
            if (take("*")) {
                // Each step goes through toText() and is rounded to six decimals: 1 / 3 * 3 is
                // 0.333333 * 3 and gives 0.999999. Multiplying first avoids this.
                value = toText(toNumber(value) * toNumber(single()));
            } else if (take("/")) {
                value = toText(toNumber(value) / toNumber(single()));
            } else {
                return value;
            }
        }
    }

    std::string single() {
        // The minus binds to the next single value, so -2 * 3 is (-2) * 3.
        if (take("-")) return toText(-toNumber(single()));
        if (take("(")) {
            const std::string value = choice();
            expect(")");
            return value;
        }
        const std::string token = next();
        // The token must be consumed before the look at a following bracket below.
        position = end;
        if (token.empty()) throw Error("the expression ends early");
        if (token[0] == '\'') return token.substr(1, token.size() - 2);
        // A number without arithmetic is returned as it is written, so 1.50 keeps its last zero.
        if (numberIn(token)) return token;
        // A bracket makes the word a function, so a parameter may be called min or max without a
        // clash.
        if (take("(")) return toText(call(token, arguments()));
        const auto found = values.find(token);
        if (found == values.end()) throw Error("there is no parameter '" + token + "'");
        return found->second;
    }

    std::vector<double> arguments() {
        std::vector<double> list;
        // At least one argument is read, so empty brackets are an error.
        do { list.push_back(toNumber(choice())); } while (take(","));
        expect(")");
        return list;
    }

    bool take(const std::string& token) {
        if (next() != token) return false;
        position = end;
        return true;
    }

    void expect(const std::string& token) {
        if (!take(token)) throw Error("'" + token + "' expected");
    }

    // Returns the next token without consuming it, and sets `end` to the token's end.
    std::string next() {
        position = std::min(text.find_first_not_of(" \t\n", position), text.size());
        end = position;
        if (position == text.size()) return {};
        const auto isWord = [](char c) {
            // The dot keeps 1.5 in one token. A hyphen is no part of a word, so a-b is a
            // subtraction.
            return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '.';
        };
        if (text[end] == '\'') {
            end = text.find('\'', position + 1);
            if (end == std::string::npos) throw Error("a quote is not closed");
            ++end;
        } else if (isWord(text[end])) {
            while (end < text.size() && isWord(text[end])) ++end;
        } else {
            // "<=" must come out as one token, or take("<") would match its first half.
            const bool isPair = end + 1 < text.size() && text[end + 1] == '=' &&
                                std::string("=!<>").find(text[end]) != std::string::npos;
            end += isPair ? 2 : 1;
        }
        // The quotes stay on the token, so the text '?' is not mistaken for the sign; single()
        // strips them.
        return text.substr(position, end - position);
    }

    const std::string& text;
    const Values& values;
    size_t position = 0, end = 0;
};

}  // namespace

std::string evaluate(const std::string& expression, const Values& values) {
    return Parser(expression, values).parse();
}

bool isTrue(const std::string& value) {
    const auto number = numberIn(value);
    // "0", "0.0" and the empty text are false. Any other text is true, even "false".
    return number ? *number != 0 : !value.empty();
}

std::string expand(const std::string& text, const Values& values) {
    std::string result;
    size_t position = 0;
    while (true) {
        const size_t start = text.find("${", position);
        result += text.substr(position, start - position);
        if (start == std::string::npos) return result;
        // The first } ends the expression, so a quoted text inside it cannot contain one.
        const size_t end = text.find('}', start);
        if (end == std::string::npos) throw Error("${ is not closed");
        // The search goes on behind the brace in the original text, so a "${" that comes from a
        // value is not expanded.
        result += evaluate(text.substr(start + 2, end - start - 2), values);
        position = end + 1;
    }
}

}  // namespace assetc
