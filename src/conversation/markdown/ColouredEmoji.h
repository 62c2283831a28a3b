#pragma once

#include <QString>
#include <vector>

/// A character that asks for its coloured emoji form, but also has a plain one, such as a heart. The text's
/// own font would draw the plain form, so the character has to use `emojiFamily`.
struct ColouredEmoji {
    qsizetype start;
    qsizetype length;

    static std::vector<ColouredEmoji> in(const QString& text);
    /// Returns the text to write. It has no selectors in the middle, because they would split up emoji that
    /// consist of several characters.
    QString shown(const QString& text) const;
};
