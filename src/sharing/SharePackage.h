#pragma once

#include <QStringList>
#include <QUuid>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// What another program has given to be shared: a text and files, in a folder of its own that lasts until the
/// person has chosen a chat for it, or has not.
struct SharePackage {
    QUuid id;
    QString folder;
    /// Just as it was given.
    QString text;
    /// The paths of the files, in their order.
    QStringList files;

    bool operator==(const SharePackage&) const = default;

    /// As "items.json" in the folder lists it. Each file lies in a folder that is its number.
    struct Contents {
        QString text;
        std::vector<QString> names;
        BOOST_DESCRIBE_CLASS(Contents, (), (text, names), (), ())
    };

    /// Where all packages lie.
    static QString container();
    /// By which the program is asked to take the package.
    static QString link(const QUuid& id);
    /// None for every other address.
    static std::optional<QUuid> identifier(const QString& link);
    /// Throws when it isn't whole, or names something outside of its folder.
    static SharePackage read(const QUuid& id, const QString& container);
    void discard() const;
};
