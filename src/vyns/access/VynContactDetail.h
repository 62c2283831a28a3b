#pragma once

#include "VynContactsModel.h"

/// The page of one of an agent's contacts, or of a request, with all that can be done.
class VynContactDetail : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Action { Accept, Decline, Withdraw, BlockSender, Invite, Unblock, Block, Disconnect };
    Q_ENUM(Action)

    struct Setting {
        ContactSetting setting;
        QString title;
        bool on;
        bool operator==(const Setting&) const = default;
    };
    using Settings = RowModel<Setting, &Setting::setting>;
    struct Choice {
        Action choice;
        QString text;
        QString symbol;
        bool removes = false;
        bool possible = true;
        bool operator==(const Choice&) const = default;
    };
    using Choices = RowModel<Choice, &Choice::choice>;

    /// Has an entry open, and stays as it is.
    OBSERVED(VynContactsModel*, list)
    /// As the agent is called now.
    OBSERVED(QString, vyn)
    DERIVED(QString, title)
    /// Who has asked, or was asked.
    DERIVED(QString, identity)
    /// Stands where nothing can be done.
    DERIVED(QString, note)
    /// Why the contacts aren't there; empty for no reason.
    DERIVED(QString, error)
    /// Something is loaded or done, and has to end first.
    DERIVED(bool, busy)
    /// The page has nothing to say before.
    DERIVED(bool, waiting)
    ROWS(Settings, settings)
    DERIVED(bool, canEdit)
    /// To a request.
    ROWS(Choices, answers)
    ROWS(Choices, actions)

public:
    Q_INVOKABLE void turn(int setting, bool on);
    /// Asks first where that is wise.
    Q_INVOKABLE void press(int action);
    Q_INVOKABLE void perform(int action);
    Q_INVOKABLE void retry() { list->access->retry(); }

Q_SIGNALS:
    /// The person agrees, or not; then `perform` takes the action.
    void asking(int action, const QString& title, const QString& question, const QString& text);

protected:
    void begin() override;

private:
    struct Page {
        QString title;
        QString identity;
        QString note;
        std::vector<Setting> settings;
        bool canEdit = false;
        std::vector<Choice> answers;
        std::vector<Choice> actions;
    };

    void update();
    Page pageOf(const VynRequest& request) const;
    Page pageOf(const VynContact& contact) const;

    QString entry;
    /// As it was found last, where this is no request.
    VynContact contact{};
    Follower changes{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(VynContactDetail::Setting, (), (setting, title, on))
BOOST_DESCRIBE_STRUCT(VynContactDetail::Choice, (), (choice, text, symbol, removes, possible))
