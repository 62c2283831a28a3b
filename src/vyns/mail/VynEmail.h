#pragma once

#include "Json.h"

#include <QObject>
#include <QStringList>
#include <QtQml/qqmlregistration.h>

/// A message in an agent's mailbox. Nothing in it is markup.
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
    /// Its first words, in lists.
    std::optional<QString> preview;
    /// Only when it is read by itself.
    std::optional<QString> text;
    /// As the service writes it: it asks for what is older by the same text.
    QString createdAt;

    bool operator==(const VynEmail&) const = default;

    QString title() const;
    /// The name, else the address.
    QString sender() const;
    QString recipients() const { return to.join(", "); }
    QString copies() const { return cc.join(", "); }
    /// The time of today's, the date of older ones; empty when it can't be read.
    QString time() const;
    QString date() const;
    QString body() const { return text.value_or(QString()); }
};
BOOST_DESCRIBE_STRUCT(VynEmail, (), (id, subject, fromAddress, fromName, to, cc, preview, text, createdAt))
