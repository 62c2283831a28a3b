#pragma once

#include <QObject>
#include <QStringList>
#include <QVariantList>
#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <vector>

struct KeyboardShortcut {
    QString title;
    /// The labels of the keys, which have to be pressed together.
    QStringList keys;
};
BOOST_DESCRIBE_STRUCT(KeyboardShortcut, (), (title, keys))

/// The list of keyboard shortcuts in the settings. The shortcuts themselves are defined in the views.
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
