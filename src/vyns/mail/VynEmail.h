#pragma once

#include "Json.h"

#include <QObject>
#include <QStringList>
#include <QtQml/qqmlregistration.h>

/// An email in an agent's mailbox. None of its texts contain markup.
struct VynEmail {
    Q_GADGET
    QML_VALUE_TYPE(vynEmail)
    Q_PROPERTY(QString id MEMBER id)
    Q_PROPERTY(QString address MEMBER fromAddress)
    Q_PROPERTY(QString title READ title)
    Q_PROPERTY(QString sender READ sender)
    Q_PROPERTY(QString recipients READ recipients)
    Q_PROPERTY(QString copies READ copies)
    Q_PROPERTY(QString time READ time)
    Q_PROPERTY(QString date READ date)
    Q_PROPERTY(QString body READ body)
public:
    QString id;
    QString subject;
    QString fromAddress;
    std::optional<QString> fromName;
    QStringList to;
    QStringList cc;
    /// The beginning of the text, for lists.
    std::optional<QString> preview;
    /// The whole text. Only present if the email was loaded on its own.
    std::optional<QString> text;
    /// Unchanged, as the service has sent it, because requests for older emails send it back.
    QString createdAt;

    bool operator==(const VynEmail&) const = default;

    QString title() const;
    /// The sender's name, or the address if there is no name.
    QString sender() const;
    QString recipients() const { return to.join(", "); }
    QString copies() const { return cc.join(", "); }
    /// The time if the email is from today, otherwise the date; empty if `createdAt` is invalid.
    QString time() const;
    QString date() const;
    QString body() const { return text.value_or(QString()); }
};
BOOST_DESCRIBE_STRUCT(VynEmail, (), (id, subject, fromAddress, fromName, to, cc, preview, text, createdAt))
