using System.Reflection;
using Zonkle.Engine.Logging;

namespace Zonkle.Services;

/// <summary>Shows short alerts and questions, above everything else.</summary>
public static class NativeAlertHelper
{
    /// <summary>Shows a notice; nothing is called when the player has read it.</summary>
    public static void ShowNativeAlert(string title, string text) => AlertQueue.Instance.Show(new Alert(title, text, true, null));

    /// <summary>
    /// Shows an alert. Its button calls the method of that name, with the parameter, on the components of the
    /// receiver; without a name, or when the receiver is gone by then, nothing more happens.
    /// </summary>
    public static void ShowNativeAlert(string title, string text, Node? receiver, string callbackMethod, string callbackParam, bool cancelable)
    {
        Action? reply = callbackMethod.Length == 0 ? null : () => Send(receiver, callbackMethod, callbackParam);
        AlertQueue.Instance.Show(new Alert(title, text, cancelable, reply));
    }

    /// <summary>Asks a question; the first button calls the receiver's method with "yes".</summary>
    public static void ShowYesNoDialog(string text, string yes, string no, Node receiver, string callbackMethod) =>
        AlertQueue.Instance.Show(new Alert("", text, true, () => Send(receiver, callbackMethod, "yes")) { YesText = yes, NoText = no });

    private static void Send(Node? receiver, string method, string parameter)
    {
        if (receiver.Alive() is not { } node) return;
        bool heard = false;
        foreach (Component component in node.GetAll<Component>())
        {
            MethodInfo? found = component.GetType().GetMethod(method, [typeof(string)]);
            if (found is null) continue;
            found.CreateDelegate<Action<string>>(component)(parameter);
            heard = true;
        }
        if (!heard) Log.Error($"The alert's reply {method} reached nobody on '{node.Path}'.");
    }
}
