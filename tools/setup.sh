# Sourced by ./play and ./test: sees to the .NET SDK, and on Linux to the system libraries that a window needs. Other systems have theirs.

# The SDK itself would ask for a library of languages that a fresh machine lacks and the game doesn't use.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# need_on_linux LIBRARY-OR-COMMAND PACKAGE ...: installs what is missing, or says what to install. It may be there all the same, so nobody is turned away.
need_on_linux() {
    [ "$(uname)" = Linux ] || return 0
    missing=""
    while [ $# -gt 1 ]; do
        case $1 in
            lib*) PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2> /dev/null | grep -q "$1" || missing="$missing $2" ;;
            *) PATH="$PATH:/sbin:/usr/sbin" command -v "$1" > /dev/null || missing="$missing $2" ;;
        esac
        shift 2
    done
    [ -n "$missing" ] || return 0

    as_root=""
    [ "$(id -u)" = 0 ] || as_root=sudo
    if command -v apt-get > /dev/null && { [ -z "$as_root" ] || command -v sudo > /dev/null; }; then
        echo "Installing system packages:$missing"
        $as_root apt-get update -qq && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -qq -y --no-install-recommends $missing > /dev/null && return 0
    fi
    echo "These system packages seem to be missing (by their Debian names):$missing. Install them if something fails." >&2
}

# A system without the .NET 10 SDK gets one for this checkout alone, in .dotnet, from Microsoft's own script.
use_own_sdk() {
    [ -x .dotnet/dotnet ] && export DOTNET_ROOT="$PWD/.dotnet" PATH="$PWD/.dotnet:$PATH"
}
use_own_sdk || true

need_dotnet() {
    dotnet --list-sdks 2> /dev/null | grep -q '^10\.' && return 0
    need_on_linux curl curl update-ca-certificates ca-certificates
    echo "Installing the .NET 10 SDK into .dotnet ..."
    # Kept in a file first: a script that arrives only in part must not run.
    { curl -fsSL --create-dirs -o .dotnet/install.sh https://dot.net/v1/dotnet-install.sh \
        && bash .dotnet/install.sh --channel 10.0 --install-dir .dotnet --no-path; } || true
    use_own_sdk && return 0
    echo "The .NET 10 SDK is missing: https://dotnet.microsoft.com/download" >&2
    exit 1
}

# Any OpenGL driver will do. The last library is what .NET itself needs.
window_libraries="libGL.so.1 libgl1 libGLX_ libglx-mesa0 libX11.so.6 libx11-6 libXext.so.6 libxext6 libssl.so libssl3"
