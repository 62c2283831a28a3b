import QtQuick
import Vyn

/// Tells what could not be done, while the person uses this window.
Item {
    id: place

    /// Whoever writes hears of it after the sentence, which would answer it.
    readonly property bool due: FailureNotices.current !== 0 && Window.active && !Hands.writing

    // What is still being made takes the keyboard first.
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
            /// The person has gone to another window, where it is told anew.
            readonly property bool over: FailureNotices.current !== number || !place.Window.active

            z: 1
            buttonInset: 20
            closePolicy: Hands.writing || leaving ? Sheet.NoAutoClose : Sheet.CloseOnEscape
            onOverChanged: over && close()
            onAccepted: FailureNotices.repeat()
            onRejected: FailureNotices.dismiss()
            onClosed: Qt.callLater(() => page.active = false)
            // They stay while it fades away.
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
                    enabled: !Hands.writing
                    text: qsTr("Cancel")
                    onClicked: notice.reject()
                },
                Button {
                    kind: Button.Accent
                    focus: true
                    enabled: !Hands.writing
                    text: notice.repeatable ? qsTr("Try Again") : qsTr("OK")
                    onClicked: notice.accept()
                }
            ]
        }
    }
}
