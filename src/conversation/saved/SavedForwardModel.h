#pragma once

#include "SavedMessage.h"
#include "SavesListModel.h"

#include <QQmlParserStatus>

/// Sends saved messages anew, to a chat that the person chooses.
class SavedForwardModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(ChatStore*, store)
    /// Those that are chosen in it are sent.
    OBSERVED(SavesListModel*, list)
    /// The chat, by its id, when one is chosen.
    OBSERVED(QStringList, targets)

    /// Some of the files are not here.
    DERIVED(bool, incomplete)
    DERIVED(bool, sending)
    /// Why it has not worked; empty for no reason.
    DERIVED(QString, error)

public:
    Q_INVOKABLE void forward();

protected:
    void classBegin() override {}
    void componentComplete() override;

Q_SIGNALS:
    void forwarded();

private:
    Task<> send(std::shared_ptr<Conversation> room);

    std::vector<SavedMessage> items;
    TaskScope scope;
};
