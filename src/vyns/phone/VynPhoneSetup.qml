import QtQuick
import Vyn

/// The price of a phone number, and a search for numbers to buy.
Column {
    id: setup

    required property VynPhoneModel model
    readonly property VynPhone phone: model.phone

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space14

    DetailCard {
        shadow: false

        Column {
            width: parent.width
            topPadding: 12
            bottomPadding: 12
            spacing: 5

            Label {
                width: parent.width
                style: Label.Headline
                wrapMode: Text.Wrap
                text: setup.model.price
            }

            Label {
                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: setup.model.minutes
            }

            Label {
                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: setup.model.balance
            }
        }
    }

    Item {
        width: parent.width
        height: code.height

        Label {
            id: country

            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: qsTr("US +1")
        }

        TextField {
            id: code

            anchors.left: country.right
            anchors.leftMargin: 10
            anchors.right: search.left
            anchors.rightMargin: 10
            placeholderText: qsTr("Area code")
            text: setup.phone.areaCode
            onTextEdited: setup.phone.type(text)
            onAccepted: setup.phone.search()
        }

        Button {
            id: search

            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            kind: Button.Main
            enabled: setup.phone.validCode
            text: qsTr("Search")
            onClicked: setup.phone.search()
        }
    }

    Label {
        width: parent.width
        visible: !setup.phone.validCode
        style: Label.Callout
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: qsTr("Enter a three-digit US area code.")
    }

    Label {
        width: parent.width
        visible: setup.model.searched && setup.model.numbers.count === 0
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: qsTr("No numbers available. Try another area code.")
    }

    Column {
        width: parent.width
        visible: setup.model.numbers.count > 0

        Repeater {
            model: setup.model.numbers

            Item {
                id: row

                required property int index
                required property string number
                required property string title
                required property string place

                width: parent ? parent.width : 0
                height: texts.height + 18

                Separator {
                    width: parent.width
                    visible: row.index > 0
                }

                Column {
                    id: texts

                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - get.width - Theme.space10
                    spacing: 3

                    FixedWidthNumber {
                        style: Label.Body
                        text: row.title
                    }

                    Label {
                        width: parent.width
                        visible: text !== ""
                        style: Label.Callout
                        color: Theme.secondary
                        elide: Text.ElideRight
                        text: row.place
                    }
                }

                Button {
                    id: get

                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    implicitHeight: 28
                    text: qsTr("Get")
                    Accessible.description: row.title
                    onClicked: setup.model.get(row.number)
                }
            }
        }
    }

    VynPhoneNote {
        visible: !setup.model.verified
    }
}
