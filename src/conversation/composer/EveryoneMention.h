#pragma once

#include <QString>

/// The text with each mention of everyone made harmless.
QString quotedEveryoneMentions(QString text);
