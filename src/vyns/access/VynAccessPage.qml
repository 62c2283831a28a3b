import QtQuick
import Vyn

/// The content of an agent's page, once the service has told it. Nothing in it can be changed while it is read again.
PageColumn {
    id: page

    /// Null while the agent is read again.
    required property VynAccess access
    default property alias parts: column.data

    inset: 18
    onAccessChanged: access?.open(page)

    VynAccessNote {
        access: page.access
    }

    Column {
        id: column

        width: parent.width
        visible: page.access?.loaded ?? false
        enabled: !page.access?.busy
        spacing: Theme.space24
    }
}
