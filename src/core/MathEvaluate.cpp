/*
 * Translates an expression into an XPath query and lets pugixml calculate it, so precedence and
 * parentheses need no parser here.
 */
#include "core/MathEvaluate.h"

#include <pugixml.hpp>
#include <stdexcept>
#include <string>

double MathEvaluate::Evaluate(std::string_view expression) {
    // XPath has the same operators, two of them under other names.
    std::string query = "number((";
    // "7/2" becomes "number((7 div 2))", which gives 3.5. An empty expression leaves empty
    // parentheses, which the query's constructor rejects.
    for (const char c : expression) {
        if (c == '/') {
            query += " div ";
        } else if (c == '%') {
            // The remainder takes the sign of the left side: -5 % 2 is -1.
            query += " mod ";
        } else if (c == '+' || c == '-' || c == '*') {
            query += std::string(" ") + c + " ";
        } else if ((c >= '0' && c <= '9') || c == '.' || c == '(' || c == ')' || c == ' ') {
            query += c;
        } else {
            // Letters end here, so no XPath function can be named.
            throw std::invalid_argument("no expression");
        }
    }
    try {
        // The query reads no nodes for plain arithmetic; the empty document only serves as the
        // context. Dividing by zero throws nothing: 1/0 gives infinity.
        return pugi::xpath_query((query + "))").c_str()).evaluate_number(pugi::xml_document());
    } catch (const pugi::xpath_exception& error) {
        throw std::invalid_argument(error.what());
    }
}
