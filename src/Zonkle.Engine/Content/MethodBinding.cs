using System.Reflection;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Content;

/// <summary>A public method without arguments that a control in a template calls, written "#id:Component.Method".</summary>
public sealed class MethodBinding(Component target, MethodInfo method)
{
    public Component Target { get; } = target;

    public Action Method { get; } = method.CreateDelegate<Action>(target);

    public void Invoke()
    {
        if (Target.Alive() is not null) Method();
    }
}
