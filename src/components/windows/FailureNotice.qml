import QtQuick
import Vyn

/// Shows messages about failed actions while the window is active.
Item {
    id: place

    /// Don't interrupt somebody who is typing, because the next key would close the message.
    readonly property bool due: FailureNotices.current !== 0 && Window.active && !UserInput.writing

    // Views that are just being created take the focus first.
    Timer {
        interval: 0
        running: place.due && !page.active
        onTriggered: page.active = true
    }

    Loader {
        id: page

        active: false

        sourceComponent: Sheet {
            id: notice

            property int number: 0
            property string text
            property bool repeatable: false
            /// The message was dismissed, or the person has gone to another window, which shows it again.
            readonly property bool over: FailureNotices.current !== number || !place.Window.active

            z: 1
            buttonInset: 20
            closePolicy: UserInput.writing || leaving ? Sheet.NoAutoClose : Sheet.CloseOnEscape
            onOverChanged: over && close()
            onAccepted: FailureNotices.repeat()
            onRejected: FailureNotices.dismiss()
            onClosed: Qt.callLater(() => page.active = false)
            // Copy the texts, so that they remain visible while the sheet fades out.
            Component.onCompleted: {
                title = FailureNotices.title;
                text = FailureNotices.text;
                repeatable = FailureNotices.repeatable;
                number = FailureNotices.current;
                open();
            }

            contentItem: SheetText {
                text: notice.text
            }

            buttons: [
                Button {
                    visible: notice.repeatable
                    enabled: !UserInput.writing
                    text: qsTr("Cancel")
                    onClicked: notice.reject()
                },
                Button {
                    kind: Button.Accent
                    focus: true
                    enabled: !UserInput.writing
                    text: notice.repeatable ? qsTr("Try Again") : qsTr("OK")
                    onClicked: notice.accept()
                }
            ]
        }
    }
}
