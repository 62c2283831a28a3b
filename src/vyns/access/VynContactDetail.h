#pragma once

#include "VynContactsModel.h"

/// The content of `VynContactPage`: a contact or a contact request of an agent, with the available actions.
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

    /// Set only once, when an entry is selected in it.
    OBSERVED(VynContactsModel*, list)
    /// The agent's name.
    OBSERVED(QString, vyn)
    DERIVED(QString, title)
    /// For a request, the username and creator of the other account, such as "@harbor · Vyn by @ines".
    DERIVED(QString, identity)
    /// The status of a request that can't be answered, or of an unavailable contact; otherwise empty.
    DERIVED(QString, note)
    /// Why the contacts couldn't be loaded, or empty.
    DERIVED(QString, error)
    /// Whether data is being loaded or an action is running. Meanwhile, the actions are disabled.
    DERIVED(bool, busy)
    /// Whether to show a spinner, because an action is running or the contacts aren't loaded yet.
    DERIVED(bool, waiting)
    ROWS(Settings, settings)
    DERIVED(bool, canEdit)
    /// Actions that answer or withdraw a request.
    ROWS(Choices, answers)
    ROWS(Choices, actions)

public:
    Q_INVOKABLE void changeSetting(int setting, bool on);
    /// Performs the action, or emits `confirmationRequested` if it has to be confirmed.
    Q_INVOKABLE void press(int action);
    Q_INVOKABLE void perform(int action);
    Q_INVOKABLE void retry() { list->access->retry(); }

Q_SIGNALS:
    /// Asks for a confirmation. Call `perform` if the person agrees.
    void confirmationRequested(int action, const QString& title, const QString& question,
                               const QString& text);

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
    /// The contact as last loaded, unless the page shows a request.
    VynContact contact{};
    DeferredObserver changes{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(VynContactDetail::Setting, (), (setting, title, on))
BOOST_DESCRIBE_STRUCT(VynContactDetail::Choice, (), (choice, text, symbol, removes, possible))
