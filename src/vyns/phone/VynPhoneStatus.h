#pragma once

#include "Json.h"

/// The status of an agent's phone line, and the price of a new one. Amounts of credits are texts, formatted
/// by the service.
struct VynPhoneStatus {
    struct Line {
        QString id;
        std::optional<QString> agentUserId;
        QString phoneNumber;
        /// "active", "suspended" while it is unpaid, or "released". Any other status means that it is being
        /// set up.
        QString status;
        /// Only present if the person has the number from their own carrier.
        std::optional<QString> integrationId;
        qint64 monthlyPriceAtoms;
        qint64 overageAtomsPerMinute;
        QString monthlyPriceCredits;
        QString overageCreditsPerMinute;
        qint64 includedMinutes;
        qint64 includedMinutesRemaining;
        QString paidThrough;

        bool operator==(const Line&) const = default;
        /// Whether the line is active, or suspended because it is unpaid.
        bool canRelease() const { return status == u"active" || status == u"suspended"; }
        /// The credits for each minute beyond the included ones.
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
    /// The price of a new line.
    Price price;
    std::optional<QString> ownerPhone;
    bool ownerPhoneVerified;
    bool canCallOwner;
    std::optional<QString> defaultAreaCode;
    QString balanceCredits;

    bool operator==(const VynPhoneStatus&) const = default;
    /// Whether the agent can call its owner.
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
    /// Whether this is a valid response to a search for this area code, with different North American
    /// numbers.
    bool answers(const QString& code) const;
};
BOOST_DESCRIBE_STRUCT(PhoneChoices, (), (areaCode, numbers, price))
