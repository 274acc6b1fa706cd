// Calculations written out.
#pragma once

#include <string_view>

namespace MathEvaluate {

/// Of numbers, parentheses and + - * / %. Throws std::invalid_argument when it is no such expression.
double Evaluate(std::string_view expression);

}  // namespace MathEvaluate
