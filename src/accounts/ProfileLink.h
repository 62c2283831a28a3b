#pragma once

#include <QUrl>
#include <optional>

struct Person;

/// The web address of somebody's profile; none without a username that can stand in one.
std::optional<QUrl> publicProfileLink(const Person& person);
