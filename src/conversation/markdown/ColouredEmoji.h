#pragma once

#include <QString>
#include <vector>

/// A character of a text that asks for its coloured form and has a plain one, too, such as a heart. The
/// text's own typeface would draw the plain one: these are for `emojiFamily`.
struct ColouredEmoji {
    qsizetype start;
    qsizetype length;

    static std::vector<ColouredEmoji> in(const QString& text);
    /// As it has to be written: emoji that consist of several characters only join without selectors between
    /// them.
    QString shown(const QString& text) const;
};
