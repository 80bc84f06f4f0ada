# Sourced by ./play and ./test: sees to the system libraries that a window needs on Linux. Other systems have theirs.

# The SDK itself would ask for a library of languages that a fresh machine lacks and the game doesn't use.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# need_on_linux LIBRARY-OR-COMMAND PACKAGE ...: installs what is missing, or says what to install.
need_on_linux() {
    [ "$(uname)" = Linux ] || return 0
    missing=""
    while [ $# -gt 1 ]; do
        case $1 in
            lib*) PATH="$PATH:/sbin:/usr/sbin" ldconfig -p | grep -q "$1" || missing="$missing $2" ;;
            *) command -v "$1" > /dev/null || missing="$missing $2" ;;
        esac
        shift 2
    done
    [ -n "$missing" ] || return 0

    if ! command -v apt-get > /dev/null; then
        echo "Missing system packages (by their Debian names):$missing. Install them, then start again." >&2
        exit 1
    elif [ "$(id -u)" = 0 ]; then
        as_root=""
    elif command -v sudo > /dev/null; then
        as_root=sudo
    else
        echo "Missing system packages. As root, run: apt-get install$missing" >&2
        exit 1
    fi
    echo "Installing system packages:$missing"
    $as_root apt-get update -qq
    DEBIAN_FRONTEND=noninteractive $as_root apt-get install -qq -y --no-install-recommends $missing > /dev/null
}

need_dotnet() {
    command -v dotnet > /dev/null && return 0
    echo "The .NET 10 SDK is missing: https://dotnet.microsoft.com/download" >&2
    exit 1
}

# The last one is what .NET itself needs.
window_libraries="libGL.so.1 libgl1 libGLX_mesa.so.0 libglx-mesa0 libX11.so.6 libx11-6 libXext.so.6 libxext6 libssl.so libssl3"
