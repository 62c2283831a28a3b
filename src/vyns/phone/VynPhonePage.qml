import QtQuick
import Vyn

/// The phone line of one of the user's agents, or the way to get one.
DetailPage {
    id: page

    required property ChatStore store
    required property VynInfoModel info
    readonly property VynPhone phone: about.phone
    /// The agent had no number.
    property bool offered: false

    title: qsTr("Phone number")
    enabled: !phone.submitting

    VynPhoneModel {
        id: about

        info: page.info
        onAsking: (title, text, action, destructive) => question.make(page, {
            title: title,
            text: text,
            action: action,
            destructive: destructive
        }).open()
    }

    Once {
        id: question

        Confirmation {
            onAccepted: about.agree()
        }
    }

    // The line comes anew with each change.
    Announcement {
        id: voice

        text: page.phone.callRequested ? qsTr("Call requested") : ""
    }

    PageColumn {
        inset: 18
        enabled: !page.phone.busy
        bottomPadding: 18
        spacing: Theme.space14

        Item {
            width: parent.width
            height: visible ? Math.max(problem.height, again.height) : 0
            visible: page.phone.error !== ""

            OutcomeText {
                id: problem

                anchors.left: parent.left
                anchors.right: again.left
                anchors.rightMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                text: page.phone.error
            }

            Button {
                id: again

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Refresh")
                onClicked: page.phone.load()
            }
        }

        Loader {
            width: parent.width
            active: about.hasLine
            visible: active

            sourceComponent: VynPhoneLine {
                model: about
            }
            onLoaded: {
                if (page.offered)
                    voice.tell(qsTr("%1: %2").arg(page.title).arg(about.number));
                page.offered = false;
            }
        }

        Loader {
            width: parent.width
            active: about.offers
            visible: active

            sourceComponent: VynPhoneSetup {
                model: about
            }
            onLoaded: page.offered = true
        }

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: page.phone.busy
        }
    }
}
