import QtQuick
import QtQuick.Templates as T
import Vyn

/// Asks for the chat that gets what another program has shared.
Sheet {
    id: sheet

    required property ChatStore store
    required property ChatShares shares
    /// The folder of the `SharePackage`.
    required property string share
    readonly property ChatShareSheetModel sharing: ChatShareSheetModel {
        store: sheet.store
        shares: sheet.shares
        share: sheet.share
        targets: form.selected
        onAdded: sheet.accept()
    }

    implicitWidth: 410
    implicitHeight: 475
    padding: 0
    topPadding: 0
    closePolicy: sharing.adding.running ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: form.mainButton

    contentItem: FocusScope {
        focus: true

        ForwardForm {
            id: form

            anchors.fill: parent
            focus: true
            enabled: !sheet.sharing.adding.running
            onEnabledChanged: enabled && !sheet.leaving && forceActiveFocus()
            store: sheet.store
            showsRecent: false
            actionTitle: qsTr("Add to draft")
            error: sheet.sharing.adding.error
            onAccepted: sheet.sharing.add()
            onCancelled: sheet.reject()

            Column {
                width: parent.width
                spacing: Theme.space6

                Label {
                    style: Label.Title2
                    text: qsTr("Share to Vyn OS")
                    Accessible.role: Accessible.Heading
                }

                Label {
                    id: summary

                    readonly property string whole: sheet.sharing.summary

                    // Labels can only shorten several lines at their end, where the last files are named.
                    function shorten() {
                        text = whole;
                        for (let room = 2 * width; truncated && room > 0; room -= Theme.space16) {
                            middle.elideWidth = room;
                            text = middle.elidedText;
                        }
                    }

                    width: parent.width
                    visible: text !== ""
                    style: Label.Callout
                    color: Theme.secondary
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    elide: Text.ElideRight
                    onWholeChanged: shorten()
                    onWidthChanged: shorten()
                    Accessible.name: whole

                    TextMetrics {
                        id: middle

                        font: summary.font
                        elide: Text.ElideMiddle
                        text: summary.whole
                    }
                }
            }
        }

        Spinner {
            anchors.centerIn: parent
            visible: sheet.sharing.adding.running
        }
    }
}
