#pragma once

#include <QUrl>
#include <optional>

struct Person;

/// Returns the web address of a person's profile, or nothing if they have no username that is valid there.
std::optional<QUrl> publicProfileLink(const Person& person);
