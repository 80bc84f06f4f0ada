using System.Globalization;

namespace Tracking;

/// <summary>What the game runs on. The event asks the device for its values itself.</summary>
public sealed class YeloHardwareProfileEvent : YeloEvent
{
    private const string System = "system_attr", Cpu = "cpu_attr", Gpu = "gpu_attr", Display = "display_attr";

    public YeloHardwareProfileEvent() : base("hardware_profile")
    {
        if (ReadNumber(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CORE_COUNT) is { } cores) setCpuAttribute(CpuAttribute.CORE_COUNT, cores);
        string chipset = Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CHIPSET);
        if (chipset.Length > 0) setCpuAttribute(CpuAttribute.CHIPSET, chipset);
        AddDisplay();

        setSystemAttribute(SystemAttribute.MODEL_ID, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MODEL));
        setSystemAttribute(SystemAttribute.MODEL_NAME, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_PRODUCT));
        if (chipset.Length > 0) setSystemAttribute(SystemAttribute.CHIPSET, chipset);
        setSystemAttribute(SystemAttribute.MEMORY, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MEMORY));
        setSystemAttribute(SystemAttribute.DEVICE_ID, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_ANDROID_ID));
        setSystemAttribute(SystemAttribute.DEVICE_NAME, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_CODENAME));
        setSystemAttribute("manufacturer", Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MANUFACTURER));
        setSystemAttribute(SystemAttribute.OS, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_NAME));
        setSystemAttribute(SystemAttribute.OS_VERSION, Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_VERSION));
        string instructionSets = Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_ABIS);
        if (instructionSets.Length > 0) setSystemAttribute(SystemAttribute.ABIS, MarshalUtility.ConvertObjectToJson(instructionSets.Split(',')));
    }

    /// <summary>The first attribute of a group creates the group.</summary>
    public void setAttribute(string attrCategoryName, string attrName, object? attrValue)
    {
        if (m_eventData.GetMap(attrCategoryName) is not { } group) m_eventData[attrCategoryName] = group = [];
        group[attrName] = attrValue;
    }

    public void setSystemAttribute(string attrName, object? attrValue) => setAttribute(System, attrName, attrValue);

    public void setCpuAttribute(string attrName, object? attrValue) => setAttribute(Cpu, attrName, attrValue);

    public void setGpuAttribute(string attrName, object? attrValue) => setAttribute(Gpu, attrName, attrValue);

    public void setDisplayAttribute(string attrName, object? attrValue) => setAttribute(Display, attrName, attrValue);

    /// <summary>Null when there is none.</summary>
    public object? getAttribute(string attrCategoryName, string attrName) => m_eventData.GetMap(attrCategoryName)?.GetValueOrDefault(attrName);

    public object? getSystemAttribute(string attrName) => getAttribute(System, attrName);

    public object? getCpuAttribute(string attrName) => getAttribute(Cpu, attrName);

    public object? getGpuAttribute(string attrName) => getAttribute(Gpu, attrName);

    public object? getDisplayAttribute(string attrName) => getAttribute(Display, attrName);

    private void AddDisplay()
    {
        long? width = ReadNumber(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_WIDTH);
        long? height = ReadNumber(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_HEIGHT);
        if (width is not null) setDisplayAttribute("pixel_width", width);
        if (height is not null) setDisplayAttribute("pixel_height", height);
        if (width is not (null or 0) && height is not (null or 0)) setDisplayAttribute(DisplayAttribute.RESOLUTION, $"{width}x{height}");
        string density = Read(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_DENSITY);
        if (double.TryParse(density, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)) setDisplayAttribute(DisplayAttribute.DENSITY, number);
    }

    /// <summary>What the device doesn't tell is the empty text.</summary>
    private static string Read(string key) => TavrinBridge_ApplicationEnvironment.GetComponent().GetParameter(key) ?? "";

    private static long? ReadNumber(string key) =>
        long.TryParse(Read(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number) ? number : null;

    public static class SystemAttribute
    {
        public const string MODEL_ID = "model_id", MODEL_NAME = "model_name", CHIPSET = "chipset", MEMORY = "memory", DEVICE_ID = "device_id",
            DEVICE_NAME = "device_name", OS = "os", OS_VERSION = "os_version", ABIS = "abis";
    }

    public static class CpuAttribute
    {
        public const string NAME = "name", CORE_COUNT = "core_cnt", THREAD_COUNT = "thread_cnt", BASE_FREQ = "base_freq", CHIPSET = "chipset";
    }

    public static class GpuAttribute
    {
        public const string NAME = "name", RENDERER = "renderer", VENDOR = "vendor", VERSION = "version", MEMORY = "memory", CORE_COUNT = "cores_cnt",
            SPEED = "speed";
    }

    public static class DisplayAttribute
    {
        public const string WIDTH = "width", HEIGHT = "height", DENSITY = "density", RESOLUTION = "resolution", CONNECTION = "connection";
    }
}
