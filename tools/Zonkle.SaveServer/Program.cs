using System.Text.Json;
using System.Text.Json.Nodes;
using Zonkle.SaveServer;

// A small service for online saves: two games that name it in their settings share their progress.
//   dotnet run --project tools/Zonkle.SaveServer -- [--folder saves] [--seconds 5] [--urls http://localhost:5080]
var builder = WebApplication.CreateSlimBuilder(args);
// A player's record has some kilobytes.
builder.WebHost.ConfigureKestrel(static server => server.Limits.MaxRequestBodySize = 1 << 18);
var store = new SaveStore(builder.Configuration["folder"] ?? "saves", builder.Configuration.GetValue("seconds", 5));
WebApplication app = builder.Build();
app.MapPost("/ZonkleMobileWeb/", async (HttpRequest request) =>
{
    try
    {
        return await JsonNode.ParseAsync(request.Body) is JsonObject asked && store.Answer(asked) is { } answer
            ? Results.Text(answer.ToJsonString(), "application/json")
            : Results.BadRequest();
    }
    catch (Exception exception) when (exception is JsonException or InvalidOperationException or InvalidCastException or FormatException or NullReferenceException)
    {
        return Results.BadRequest();
    }
});
app.Run();
