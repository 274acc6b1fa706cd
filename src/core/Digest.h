// Small calculations that tools use.
#pragma once

#include <string>
#include <string_view>

/// MD5 in hexadecimal, of a text whose letters are single bytes: 32 digits, or the 16 in the middle for any other type.
/// Throws std::overflow_error at a letter above 255.
std::string Md5(std::string_view sMessage, int stype = 32);
/// Of the bytes as they are.
std::string Md5OfBytes(std::string_view bytes);

/// An expression of numbers, parentheses and + - * / %. Throws std::invalid_argument when it is none.
double MathEvaluate(std::string_view expression);
