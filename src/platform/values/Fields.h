#pragma once

#include <boost/describe.hpp>
#include <optional>

/// The fields of a record with `BOOST_DESCRIBE_STRUCT`, beginning with those of its base classes. Each has a
/// `name` and a `pointer` to the member.
template <class Record>
using Fields =
    boost::describe::describe_members<Record, boost::describe::mod_public | boost::describe::mod_inherited>;

template <class Record>
inline constexpr bool isDescribed = boost::describe::has_describe_members<Record>::value;

template <class T>
inline constexpr bool isOptional = false;
template <class T>
inline constexpr bool isOptional<std::optional<T>> = true;

/// Calls the function with each field in turn.
template <class Record, class Visit>
void eachField(const Visit& visit) {
    [&]<template <class...> class List, class... Field>(List<Field...>) {
        (visit(Field()), ...);
    }(Fields<Record>());
}
