import QtQuick
import Vyn

/// Shows an account's profile, with a row for each text that can be changed. The parent saves the changes,
/// and loads the bio into the editor.
Item {
    id: profile

    required property ChatStore store
    required property ProfileEditor editor
    /// The account's id.
    required property string account
    required property string label
    required property string name
    required property string username
    required property string photo
    property bool isVyn: false
    /// The profile is a page of a panel, and has a button to go back instead of one to close it.
    property bool inside: false
    /// A page that the parent shows above the profile, or null.
    property Component page: null
    /// The open page of the profile itself, such as the one for the photo, or null.
    property Component ownPage: null
    /// Further rows at the end of the second card.
    default property alias rows: actions.rows

    signal closed
    signal reloadWanted
    signal saveWanted
    signal uploadWanted(photo: ProfilePhotoModel)

    component Field: DetailAction {
        required property int field
        /// The value without a prefix such as "@".
        property string content: value

        next: true
        valueLines: 1
        onClicked: profile.editor.start(field, content)
    }

    DetailPush {
        anchors.fill: parent
        surface: Theme.popover
        radius: Theme.sheetRadius - 1
        page: profile.page ?? profile.ownPage ?? (profile.editor.editing === ProfileEditor.None ? null : fieldPage)

        DetailHeader {
            id: header

            title: qsTr("Profile")

            DetailClose {
                text: profile.inside ? qsTr("Back") : qsTr("Close")
                icon.name: profile.inside ? "chevron.left" : "xmark"
                icon.width: profile.inside ? 18 : 15
                onClicked: profile.closed()
            }
        }

        PageColumn {
            y: header.height
            height: parent.height - y
            inset: profile.inside ? 18 : 22
            bottomPadding: 22

            Clickable {
                id: face

                anchors.horizontalCenter: parent.horizontalCenter
                width: 84
                height: 84
                text: qsTr("Change photo")
                Tooltip.text: text
                onClicked: profile.ownPage = photoPage

                contentItem: ChatAvatar {
                    size: 84
                    name: profile.label
                    url: profile.photo

                    Surface {
                        x: parent.width - width
                        y: parent.height - height
                        width: 28
                        height: 28
                        material: Surface.Glass

                        Icon {
                            anchors.centerIn: parent
                            size: 14
                            name: "camera.fill"
                        }
                    }
                }

                FocusRing {
                    around: face.height / 2
                    visible: face.visualFocus
                }
            }

            DetailCard {
                shadow: false

                Field {
                    field: ProfileEditor.Name
                    text: qsTr("Name")
                    value: profile.name
                }

                Field {
                    field: ProfileEditor.Username
                    text: qsTr("Username")
                    content: profile.username
                    value: content === "" ? "" : "@" + content
                }

                Field {
                    field: ProfileEditor.Bio
                    visible: profile.editor.loaded
                    text: qsTr("Bio")
                    value: profile.editor.bio
                    valueLines: 2
                }

                Field {
                    field: ProfileEditor.Tickle
                    visible: profile.editor.loaded && !profile.isVyn
                    text: qsTr("Tickle")
                    value: profile.editor.tickleText
                }

                FailureRow {
                    visible: !profile.editor.loaded && message !== ""
                    message: profile.editor.loadFailure
                    onRetried: profile.reloadWanted()
                }

                Item {
                    width: parent.width
                    height: 44
                    visible: !profile.editor.loaded && profile.editor.loadFailure === ""

                    Spinner {
                        anchors.centerIn: parent
                    }
                }
            }

            DetailCard {
                id: actions

                shadow: false

                DetailAction {
                    icon.name: "person.crop.circle"
                    text: qsTr("View Public Profile")
                    next: true
                    onClicked: profile.ownPage = previewPage
                }
            }
        }
    }

    Component {
        id: photoPage

        DetailPage {
            title: qsTr("Profile Photo")
            onBack: profile.ownPage = null

            ProfilePhotoView {
                anchors.fill: parent
                name: profile.label
                url: profile.photo
                onUploadWanted: photo => profile.uploadWanted(photo)
                onSaved: profile.ownPage = null
            }
        }
    }

    Component {
        id: previewPage

        DetailPage {
            title: qsTr("Public Profile")
            onBack: profile.ownPage = null

            PublicProfileView {
                anchors.fill: parent
                store: profile.store
                owner: profile.account
                ownerName: profile.username
            }
        }
    }

    Component {
        id: fieldPage

        ProfileFieldPage {
            editor: profile.editor
            onSaveWanted: profile.saveWanted()
        }
    }
}
