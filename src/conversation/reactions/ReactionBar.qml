import QtQuick
import Vyn

/// The reactions to a message. A click adds the user's own, or takes it back.
Slots {
    id: bar

    signal toggled(string emoji)

    horizontal: true
    spacing: 5
    views: ({
            chip: chip
        })

    Component {
        id: chip

        ReactionChip {
            onClicked: bar.toggled(emoji)
        }
    }
}
