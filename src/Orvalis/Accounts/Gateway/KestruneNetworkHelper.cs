using System.Net.NetworkInformation;

namespace Orvalis.Accounts;

public static class KestruneNetworkHelper
{
    /// <summary>The setting that names a host to ping. Without one, a connected network has to do.</summary>
    public const string PingHostKey = "connectivity_check_host";

    /// <param name="timeout">In seconds.</param>
    [Promised]
    public static IEnumerator CheckInternetConnectivity(Action? successAction, Action? failAction, float timeout)
    {
        string host = Settings.GetText(PingHostKey);
        double end = Clock.RealTime + timeout;
        Pending<bool> answer = Background.Run(() =>
        {
            using var ping = new Ping();
            return host == "" ? Device.HasNetwork : ping.Send(host, (int)(timeout * 1000)).Status == IPStatus.Success;
        });
        yield return Wait.Until(() => answer.IsDone || Clock.RealTime >= end);
        (answer.Result ? successAction : failAction)?.Invoke();
    }
}
