#pragma once

#include "Observed.h"
#include "TextLook.h"

#include <QPointer>
#include <QQmlParserStatus>
#include <QQuickItem>

/// Writes a part of a message into a TextEdit, and sees to its width. No markup is involved: nothing in a
/// text can be taken for some.
class TextWriter : public QObject, public QQmlParserStatus {
    Q_OBJECT
    QML_ANONYMOUS
    Q_INTERFACES(QQmlParserStatus)
    Q_PROPERTY(QQuickItem* view MEMBER view REQUIRED)
    OBSERVED(QFont, font)
    OBSERVED(QString, codeFamily)
    OBSERVED(QColor, linkColor)
    OBSERVED(QColor, markerColor)
    /// Of what is written.
    DERIVED(qreal, width)
    DERIVED(qreal, height)

public:
    TextWriter();
    /// Where a link of the text leads; empty when its words say so.
    Q_INVOKABLE QString addressBehind(const QString& link) const;
    ~TextWriter() override;

protected:
    void classBegin() override {}
    void componentComplete() override;

    /// Writes anew when the property changes.
    template <class Property>
    void follow(Property& property) {
        changes.push_back(property.addNotifier([this] { rewrite(); }));
    }
    virtual void write(QTextCursor& cursor, const TextLook& look) = 0;
    /// What is written has links or markers, which have colours of their own.
    virtual bool isColored() const { return true; }
    /// Measures what was written.
    virtual void fit() = 0;

    QTextDocument& document() const;

    QPointer<QQuickItem> view;
    std::vector<QPropertyNotifier> changes;

private:
    void rewrite();
};
