namespace Orvalis.Tests.Study;

public sealed class QuizTests : LogicTest
{
    [Theory]
    [InlineData(1, "0")]
    [InlineData(2, "10")]
    [InlineData(3, "120 201")]
    public void No_question_keeps_its_place(int count, string orders) => Assert.Equal(
        orders.Split(' '),
        Enumerable.Range(0, 50).Select(seed => string.Concat(QuizManager.RandomizeQuestions(count, new Random(seed))))
            .Distinct().Order());

    [Theory]
    [InlineData(2, 4, "Scored <= 50%")]
    [InlineData(101, 200, "Scored <= 50%")]
    [InlineData(2, 3, "Scored between 50% and 75%")]
    [InlineData(3, 4, "Scored between 75% and 90%")]
    [InlineData(9, 10, "Scored >= 90%")]
    public void A_score_falls_into_its_band(int correct, int total, string band) =>
        Assert.Equal(band, QuizManager.ScoreBand(correct, total));

    [Theory]
    [InlineData("en", 1, "got 1 of 5 right!")]
    [InlineData("ja", 1, "got 5 of 1 right!")]
    [InlineData("it", 1, "got 1 one-of 5 right!")]
    [InlineData("it", 2, "got 2 of 5 right!")]
    public void The_result_follows_the_grammar_of_its_language(string language, int correct, string expected)
    {
        ShipTexts(language, ("quizyougot", "got"), ("quizoutof", "of"), ("quizoutof_singlular", "one-of"),
            ("quizquestionscorrect", "right"), ("exclamationpoint", "!"));
        StartLocalization(language);

        Assert.Equal(expected, QuizInfoControl.ResultText(correct, 5));
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(5000, 3)]
    public void Nobody_has_missed_more_answers_than_there_were_questions(int stored, int read)
    {
        string[] missed = [.. Enumerable.Range(0, stored).Select(id => $"{id}")];
        string text = new QuizProgress([2, 0, 1], 3, 0, 0, QuizState.ShowingQuizResults, "1", "1", missed, "").ToText();

        Assert.Equal(missed.Take(read), QuizProgress.Read(text, questions: 3)!.MissedIDs);
    }
}
