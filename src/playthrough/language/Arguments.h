#pragma once

#include <tuple>
#include <type_traits>
#include <utility>

#include "playthrough/language/Words.h"

namespace playthrough {

// These functions convert the words of a placeholder to a parameter. Other types define an overload beside themselves, or a constructor from Words.
inline void ReadArgument(const Words& p_words, std::string& p_text) { p_text = Unquote(JoinWords(p_words)); }
inline void ReadArgument(const Words& p_words, float& p_number) { FromText(JoinWords(p_words), p_number); }
inline void ReadArgument(const Words& p_words, int& p_number) { FromText(JoinWords(p_words), p_number); }

template <class T> T ArgumentAs(const Words& p_words) {
    if constexpr (std::is_constructible_v<T, Words>) {
        return T(p_words);
    } else {
        T value{};
        ReadArgument(p_words, value);
        return value;
    }
}

// Calls a function with one parameter for each placeholder of its phrase. Coroutines must take them by value.
template <class Result, class... Parameters> Result CallWith(Result (*p_function)(Parameters...), const Phrase::Arguments& p_arguments) {
    return [&]<std::size_t... INDEX>(std::index_sequence<INDEX...>)->Result {
        return p_function(ArgumentAs<std::decay_t<Parameters>>(p_arguments.at(INDEX))...);
    }
    (std::index_sequence_for<Parameters...>());
}

}  // namespace playthrough
