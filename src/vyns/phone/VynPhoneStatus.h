#pragma once

#include "Json.h"

/// An agent's phone line, and what one costs. Amounts of credits are the service's own texts.
struct VynPhoneStatus {
    struct Line {
        QString id;
        std::optional<QString> agentUserId;
        QString phoneNumber;
        /// "active", "suspended" while it is unpaid, or "released"; any other while it is set up.
        QString status;
        /// Of a number that the person has with a carrier.
        std::optional<QString> integrationId;
        qint64 monthlyPriceAtoms;
        qint64 overageAtomsPerMinute;
        QString monthlyPriceCredits;
        QString overageCreditsPerMinute;
        qint64 includedMinutes;
        qint64 includedMinutesRemaining;
        QString paidThrough;

        bool operator==(const Line&) const = default;
        /// It works, or would if it were paid.
        bool canRelease() const { return status == u"active" || status == u"suspended"; }
        /// What a minute costs when none is included any more.
        QString extraRate() const { return monthlyPriceAtoms == 0 ? QString("0") : overageCreditsPerMinute; }
        QString display() const;
        BOOST_DESCRIBE_CLASS(Line, (),
                             (id, agentUserId, phoneNumber, status, integrationId, monthlyPriceAtoms,
                              overageAtomsPerMinute, monthlyPriceCredits, overageCreditsPerMinute,
                              includedMinutes, includedMinutesRemaining, paidThrough),
                             (), ())
    };
    struct Price {
        qint64 monthlyPriceAtoms;
        QString monthlyPriceCredits;
        qint64 includedMinutes;
        qint64 overageAtomsPerMinute;
        QString overageCreditsPerMinute;

        bool operator==(const Price&) const = default;
        BOOST_DESCRIBE_CLASS(Price, (),
                             (monthlyPriceAtoms, monthlyPriceCredits, includedMinutes, overageAtomsPerMinute,
                              overageCreditsPerMinute),
                             (), ())
    };

    QString agentUserId;
    std::optional<Line> line;
    /// Of a new line.
    Price price;
    std::optional<QString> ownerPhone;
    bool ownerPhoneVerified;
    bool canCallOwner;
    std::optional<QString> defaultAreaCode;
    QString balanceCredits;

    bool operator==(const VynPhoneStatus&) const = default;
    /// The agent can call its owner.
    bool callable() const { return line && line->status == u"active" && ownerPhoneVerified && canCallOwner; }
};
BOOST_DESCRIBE_STRUCT(VynPhoneStatus, (),
                      (agentUserId, line, price, ownerPhone, ownerPhoneVerified, canCallOwner,
                       defaultAreaCode, balanceCredits))

/// Numbers that can be bought now.
struct PhoneChoices {
    struct Number {
        QString phoneNumber;
        std::optional<QString> locality;
        std::optional<QString> region;

        bool operator==(const Number&) const = default;
        QString place() const;
        BOOST_DESCRIBE_CLASS(Number, (), (phoneNumber, locality, region), (), ())
    };

    std::optional<QString> areaCode;
    std::vector<Number> numbers;
    VynPhoneStatus::Price price;

    bool operator==(const PhoneChoices&) const = default;
    /// They are those that were asked for: North American ones, each once.
    bool answers(const QString& code) const;
};
BOOST_DESCRIBE_STRUCT(PhoneChoices, (), (areaCode, numbers, price))
