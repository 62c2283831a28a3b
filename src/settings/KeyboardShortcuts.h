#pragma once

#include <QObject>
#include <QStringList>
#include <QVariantList>
#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <vector>

struct KeyboardShortcut {
    QString title;
    /// As they stand on the keyboard, to be pressed together.
    QStringList keys;
};
BOOST_DESCRIBE_STRUCT(KeyboardShortcut, (), (title, keys))

/// The keys that a person may want to look up. It only tells of them: the views themselves take them.
class KeyboardShortcuts : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(QVariantList navigation READ navigationRows CONSTANT)
    Q_PROPERTY(QVariantList chats READ chatRows CONSTANT)

public:
    static std::vector<KeyboardShortcut> navigation();
    static std::vector<KeyboardShortcut> chats();

private:
    QVariantList navigationRows() const;
    QVariantList chatRows() const;
};
