using System.Security.Cryptography;
using System.Text;

namespace Zonkle.Services;

/// <summary>The player's id, salted digests and the switch that makes the back key deaf.</summary>
public sealed class ZonkleUtil
{
    public const string defaultSalt = "-marvo-tinsel";

    private static readonly PerHost<ZonkleUtil> Instances = new(_ => new ZonkleUtil());

    /// <summary>While true the back key does nothing; set while an account is being deleted.</summary>
    public bool ignoreAllEvents;

    private string? _defaultMd5Summ;

    private ZonkleUtil() { }

    public static ZonkleUtil Instance => Instances.Value;

    /// <summary>The player's id, made from the device's.</summary>
    public string EncryptedPlayerId => _defaultMd5Summ ??= Md5Sum(EngineHost.Current.Data.DeviceId, defaultSalt);

    /// <summary>The MD5 digest of a text and its salt, as 32 lower-case hexadecimal digits.</summary>
    public static string Md5Sum(string strToEncrypt, string saltStr = "") =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(strToEncrypt + saltStr)));
}
