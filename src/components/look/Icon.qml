import Vyn

/// An icon, 16 px wide by default. `name` is its file in `icons/`, without the suffix.
IconPicture {
    size: 16
    color: Theme.ink
}
