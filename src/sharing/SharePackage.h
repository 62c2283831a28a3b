#pragma once

#include <QStringList>
#include <QUuid>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A text and files that another program has shared. They have their own folder until the user has added them
/// to a chat or cancelled.
struct SharePackage {
    QUuid id;
    QString folder;
    /// The text exactly as it was shared.
    QString text;
    /// The paths of the files, in their order.
    QStringList files;

    bool operator==(const SharePackage&) const = default;

    /// The content of "items.json" in the folder. Each file is in a subfolder that is named after its index.
    struct Contents {
        QString text;
        std::vector<QString> names;
        BOOST_DESCRIBE_CLASS(Contents, (), (text, names), (), ())
    };

    /// Returns the folder for all packages.
    static QString container();
    /// Returns the address that makes the program open the package.
    static QString link(const QUuid& id);
    /// Returns the id from such an address, or nothing for all other addresses.
    static std::optional<QUuid> identifier(const QString& link);
    /// Throws if the package is incomplete, or refers to a file outside of its folder.
    static SharePackage read(const QUuid& id, const QString& container);
    void discard() const;
};
