import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows a sheet for each package that other programs have shared, one after the other, to ask for its chat.
Item {
    id: intake

    required property ChatShares shares
    required property ChatStore store
    // The last open chat takes the focus when it is restored, so the sheet has to open after that.
    readonly property string next: store.restored ? shares.first : ""
    readonly property string issue: shares.issue
    property LazySheet page: null

    /// Emitted after the last package was added to a chat, to move the focus there.
    signal added

    function show() {
        if (page !== null || next === "")
            return;
        page = question.createObject(intake, { share: next });
        page.begin();
    }

    // After signing in, the new content of the window takes the focus first.
    onNextChanged: Qt.callLater(show)
    onIssueChanged: {
        if (issue === "")
            return;
        FailureNotices.add(qsTr("Share to Vyn OS"), issue);
        shares.issue = "";
    }

    Component {
        id: question

        LazySheet {
            required property string share

            view: "ChatShareSheet"
            values: ({ store: intake.store, shares: intake.shares, share: share })
            onClosed: {
                intake.page = null;
                intake.shares.finish(share);
                intake.show();
                if ((sheet as T.Dialog).result === T.Dialog.Accepted && intake.page === null)
                    intake.added();
            }
        }
    }
}
