import QtQuick
import Vyn

/// The page of an agent's phone line, or for buying one.
DetailPage {
    id: page

    required property ChatStore store
    required property VynInfoModel info
    readonly property VynPhone phone: about.phone
    /// Whether the page has just offered numbers to buy. If a line appears then, it is announced.
    property bool offered: false

    title: qsTr("Phone number")
    enabled: !phone.submitting

    VynPhoneModel {
        id: about

        info: page.info
        onConfirmationRequested: (title, text, action, destructive) => question.make(page, {
            title: title,
            text: text,
            action: action,
            destructive: destructive
        }).open()
    }

    PopupFactory {
        id: question

        Confirmation {
            onAccepted: about.agree()
        }
    }

    // Outside of `VynPhoneLine`, which doesn't exist while the status is unknown.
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
                    voice.announce(qsTr("%1: %2").arg(page.title).arg(about.number));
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
