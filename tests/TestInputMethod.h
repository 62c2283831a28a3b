#pragma once

#include <QString>
#include <memory>

/// An input method that composes letters in the focused field until Qt commits them.
class TestInputMethod {
public:
    /// `direction` is the writing direction of the language.
    explicit TestInputMethod(Qt::LayoutDirection direction = Qt::LeftToRight);
    ~TestInputMethod();

    void compose(const QString& letters);
    /// Composes these letters when the next key is pressed.
    void composeFromKey(const QString& letters);
    /// Removes the composed letters from the field, but doesn't forget them. Qt's support for ibus behaves
    /// like this.
    void hide();
    /// Commits letters without being asked by Qt.
    void write(const QString& letters);

private:
    class Context;
    const std::unique_ptr<Context> context;
};
