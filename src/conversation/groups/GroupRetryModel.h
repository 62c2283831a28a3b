#pragma once

#include "ChatStore.h"
#include "GroupCreation.h"
#include "ViewModel.h"

/// A group that was asked for, without it being known whether it was made.
class GroupRetryModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set once.
    OBSERVED(ChatStore*, store)
    DERIVED(bool, pending)
    /// What was asked for is known.
    DERIVED(bool, readable)
    /// The group's name, or who is in it.
    DERIVED(QString, title)
    DERIVED(QString, names)
    /// It is being asked for.
    DERIVED(bool, working)

public:
    Q_INVOKABLE void retry();
    Q_INVOKABLE void discard();

Q_SIGNALS:
    /// It shall be asked for again.
    void retried();
    void failed(const QString& problem);

protected:
    void begin() override;

private:
    GroupCreation& creation() const { return store->session.get<GroupCreation>(); }
    GroupCreation::Request request() const;
};
