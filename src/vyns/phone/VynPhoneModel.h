#pragma once

#include "RowModel.h"
#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynPhone.h"

/// The page of an agent's phone line: what it says of the line or of the numbers to get, and what it asks
/// before anything is done.
class VynPhoneModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Calling { NoCall, Suspended, Requested, Callable, Unverified, Unavailable };
    Q_ENUM(Calling)

    struct Number {
        QString number;
        QString title;
        QString place;
        bool operator==(const Number&) const = default;
    };
    using Numbers = RowModel<Number, &Number::number>;
    struct Fact {
        QString title;
        QString value;
        bool operator==(const Fact&) const = default;
    };
    using Facts = RowModel<Fact, &Fact::title>;

    /// With the agent that is open. It stays as it is.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynPhone*, phone)

    // The line, where there is one
    DERIVED(bool, hasLine)
    /// As the person reads it, and as other programs take it.
    DERIVED(QString, number)
    DERIVED(QString, copied)
    /// It works, or would if it were paid.
    DERIVED(bool, ready)
    /// The person has the number with a carrier.
    DERIVED(bool, carried)
    DERIVED(Calling, calling)
    ROWS(Facts, facts)

    // Numbers to get, where there is none
    DERIVED(bool, offers)
    DERIVED(QString, price)
    DERIVED(QString, minutes)
    DERIVED(QString, balance)
    DERIVED(bool, verified)
    /// There was a search.
    DERIVED(bool, searched)
    ROWS(Numbers, numbers)

public:
    // They ask first.
    Q_INVOKABLE void get(const QString& number);
    Q_INVOKABLE void call();
    Q_INVOKABLE void release();
    /// The person agrees to what was asked last.
    Q_INVOKABLE void agree();

Q_SIGNALS:
    void asking(const QString& title, const QString& text, const QString& action, bool destructive);

protected:
    void begin() override;

private:
    void showLine();
    void showNumbers();
    void ask(VynPhone::Action action, const QString& title, const QString& text, const QString& label);

    std::shared_ptr<VynPhone> held;
    std::optional<VynPhone::Action> asked;
    std::vector<QPropertyNotifier> changes;
};
BOOST_DESCRIBE_STRUCT(VynPhoneModel::Number, (), (number, title, place))
BOOST_DESCRIBE_STRUCT(VynPhoneModel::Fact, (), (title, value))
