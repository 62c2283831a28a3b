#pragma once

#include "MessageTextStyle.h"
#include "Observed.h"

#include <QPointer>
#include <QQmlParserStatus>
#include <QQuickItem>

/// Base class for writing a part of a message into a TextEdit, whose width it adjusts. It doesn't use markup,
/// so that nothing in a text can be mistaken for it.
class TextWriter : public QObject, public QQmlParserStatus {
    Q_OBJECT
    QML_ANONYMOUS
    Q_INTERFACES(QQmlParserStatus)
    Q_PROPERTY(QQuickItem* view MEMBER view REQUIRED)
    OBSERVED(QFont, font)
    OBSERVED(QString, codeFamily)
    OBSERVED(QColor, linkColor)
    OBSERVED(QColor, markerColor)
    /// The size of the written text.
    DERIVED(qreal, width)
    DERIVED(qreal, height)

public:
    TextWriter();
    /// The address of a link in the text, or empty if the link's text is the address.
    Q_INVOKABLE QString hiddenAddress(const QString& link) const;
    ~TextWriter() override;

protected:
    void classBegin() override {}
    void componentComplete() override;

    /// Writes the text again when the property changes.
    template <class Property>
    void follow(Property& property) {
        property.onChange(this, &TextWriter::rewrite);
    }
    virtual void write(QTextCursor& cursor, const MessageTextStyle& look) = 0;
    /// Returns whether the text has links or markers, which have their own colours.
    virtual bool isColored() const { return true; }
    /// Measures what was written.
    virtual void fit() = 0;

    QTextDocument& document() const;

    QPointer<QQuickItem> view;

private:
    void rewrite();
};
