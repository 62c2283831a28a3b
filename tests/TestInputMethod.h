#pragma once

#include <QString>
#include <memory>

/// An input method that composes letters in the field with the keyboard until Qt asks for them.
class TestInputMethod {
public:
    /// For a language that is written this way.
    explicit TestInputMethod(Qt::LayoutDirection direction = Qt::LeftToRight);
    ~TestInputMethod();

    void compose(const QString& letters);
    /// What it makes of the next key that it is offered.
    void composeFromKey(const QString& letters);
    /// Takes them out of the field again. Qt goes on to keep them, as it does with ibus.
    void hide();
    /// Writes without being asked.
    void write(const QString& letters);

private:
    class Context;
    const std::unique_ptr<Context> context;
};
